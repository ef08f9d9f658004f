import { ref, shallowRef } from 'vue'
import { whileLoading } from '@/kit/ui'
import { useStore } from '@/store'
import { $goLogin } from '@/utils/globalMethods/account'
import { useSubmit } from '@/utils/useSubmit'
import { fetchOwnPrizes } from './prizes'
import type { PrizeRecord } from './prizes'

/** What the member has won in a game, for the popup that lists it. Who isn't signed in is asked to be. */
export function useOwnPrizes(code: string, pageSize: number) {
  const list = shallowRef<PrizeRecord[]>([])
  const isOpen = ref(false)
  const { submit } = useSubmit()

  const show = () =>
    submit(async () => {
      if (!useStore().token) return void $goLogin()
      const asked = fetchOwnPrizes({ firstResult: 0, pageSize }, code)
      list.value = (await whileLoading(asked, undefined, { mask: true })).datas
      isOpen.value = true
    })
  return { list, isOpen, show }
}
