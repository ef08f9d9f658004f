import { onScopeDispose, ref } from 'vue'
import { whenIdle } from '@/kit/idle'
import { onHide, onScroll, onShow } from '@/kit/page'
import { RequestFailure } from '@/utils/http'
import { useRequest } from '@/utils/useRequest'

const STAYED_MS = 5000

/**
 * What lies below the first screen comes with the first scrolling, or when the visitor has stayed for a while: then
 * `join` adds its data. Its code comes before, as soon as the phone is idle.
 */
export function useBelow(join: () => void) {
  const showBelow = ref(false)
  const {
    data: later,
    error: laterFailed,
    load,
  } = useRequest(() =>
    import('./later').catch((cause) => {
      throw new RequestFailure('The lower half of the home tab has not arrived', undefined, cause)
    }),
  )
  const loadLater = () => void (later.value || load())

  function goBelow(): void {
    if (showBelow.value) return
    showBelow.value = true
    join()
    loadLater()
  }

  whenIdle(loadLater)
  onScroll(goBelow)
  // Not while another page is in front, which needs the phone's time.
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
