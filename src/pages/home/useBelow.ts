import { onScopeDispose, ref } from 'vue'
import { whenIdle } from '@/kit/idle'
import { onHide, onScroll, onShow } from '@/kit/page'
import { useRequest } from '@/utils/requests/useRequest'

const STAYED_MS = 5000

/**
 * Shows the sections below the first screen when the visitor first scrolls, or has stayed for a while: `join` then adds
 * their data. Their code loads earlier, as soon as the phone is idle.
 */
export function useBelow(join: () => void) {
  const showBelow = ref(false)
  const { data: later, error: laterFailed, load } = useRequest(() => import('./later'))
  const loadLater = () => void (later.value || load())

  function goBelow(): void {
    if (showBelow.value) return
    showBelow.value = true
    join()
    loadLater()
  }

  whenIdle(loadLater)
  onScroll(goBelow)
  // The timer stops while another page is in front, as that page needs the phone's resources.
  let stay: ReturnType<typeof setTimeout> | undefined
  const leave = () => clearTimeout(stay)
  onShow(() => {
    leave()
    stay = setTimeout(goBelow, STAYED_MS)
  })
  onHide(leave)
  onScopeDispose(leave)

  return { showBelow, later, laterFailed, loadLater }
}
