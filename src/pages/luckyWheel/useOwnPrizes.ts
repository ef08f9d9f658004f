import { ref, shallowRef } from 'vue'
import { onShow } from '@/kit/page'
import { whileLoading } from '@/kit/ui'
import { useStore } from '@/store'
import { useSubmit } from '@/utils/forms/useSubmit'
import { $goLogin } from '@/utils/globalMethods/account'
import { fetchOwnPrizes } from './prizes'
import type { PrizeRecord } from './prizes'

/**
 * The member's prizes from a game, for the popup that lists them. A visitor who isn't signed in is asked to sign in.
 */
export function useOwnPrizes(code: string, pageSize: number) {
  const list = shallowRef<PrizeRecord[]>([])
  const isOpen = ref(false)
  const { submit } = useSubmit()

  const load = async () => void (list.value = (await fetchOwnPrizes({ firstResult: 0, pageSize }, code)).datas)

  const show = () =>
    submit(async () => {
      if (!useStore().token) return void $goLogin()
      await whileLoading(load(), undefined, { mask: true })
      isOpen.value = true
    })
  // Another page may have claimed a prize or saved its address. If reloading fails, keep the list.
  onShow(() => void (isOpen.value && load().catch(() => {})))
  return { list, isOpen, show }
}
