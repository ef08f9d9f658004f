import { onScopeDispose, ref } from 'vue'
import { showLoading } from '@/kit/ui'
import { useStore } from '@/store'
import { $goLogin } from '@/utils/globalMethods/account'
import { followLink } from '@/utils/links/routeDrop'
import { fetchPopup } from './api'
import type { HomePopup } from './api'

/** The operator's picture for the current area, shown over the home tab. */
export function useHomePopup() {
  const store = useStore()
  const show = ref(false)
  const data = ref<HomePopup>({})
  let newest = 0
  let jump: ReturnType<typeof setTimeout> | undefined

  /** Loads the area's picture, and shows it only when it is ready: the screen doesn't get dark before that. */
  async function getPopup(): Promise<void> {
    const { areaCode } = store.city
    if (!areaCode) return
    const mine = ++newest
    const popup = (await fetchPopup(areaCode).catch(() => undefined))?.data ?? {}
    const there = Boolean(popup.popupImg) && (await load(popup.popupImg!))
    if (mine !== newest) return
    data.value = popup
    show.value = there
  }

  async function goPage(): Promise<void> {
    if (!store.token) return void $goLogin()
    const { type, srcId: sourceId } = data.value
    const done = showLoading('加载中…', { mask: true })
    show.value = false
    clearTimeout(jump)
    jump = setTimeout(() => void followLink({ type, sourceId }).finally(done), 300)
  }

  onScopeDispose(() => clearTimeout(jump))
  return { data, show, getPopup, goPage }
}

async function load(address: string): Promise<boolean> {
  const picture = new Image()
  picture.src = address
  return picture.decode().then(
    () => true,
    () => false,
  )
}
