import { computed, ref } from 'vue'
import { onHide } from '@/kit/page'
import { destinationTime, serverNow } from '@/utils/dates'
import { fixZero } from '@/utils/filters'
import { timings } from './states'
import type { Timing } from './states'

/**
 * Counts down to an activity by the server's time. Also watches the phone's own clock, and calls `onJump` if it is
 * changed. Both pause while the page is hidden, until `start` is called again.
 */
export function useActivityClock({ startTime = '', endTime = '' }: Record<string, string>, onJump: () => void) {
  const cpState = ref<Timing>(timings.AHEAD)
  const leftMs = ref(0)
  let countDown: ReturnType<typeof setTimeout> | undefined
  let watch: ReturnType<typeof setTimeout> | undefined
  let localTime: number | undefined

  function countTime() {
    clearTimeout(countDown)
    leftMs.value = Math.max(0, destinationTime(startTime) - serverNow()) || 0
    cpState.value = leftMs.value ? timings.AHEAD : timings.RUNNING
    if (leftMs.value) countDown = setTimeout(countTime, 250)
  }

  function judgeLocalTime() {
    clearTimeout(watch)
    const now = Date.now()
    if (localTime !== undefined && Math.abs(now - localTime) > 10_000) return onJump()
    localTime = now
    watch = setTimeout(judgeLocalTime, 1000)
  }

  const stopWatch = () => clearTimeout(watch)
  function stop() {
    localTime = undefined
    clearTimeout(countDown)
    stopWatch()
  }
  onHide(stop)

  function start() {
    stop()
    if (destinationTime(endTime) > serverNow()) countTime()
    else cpState.value = timings.OVER
    judgeLocalTime()
  }

  /** Days, hours, minutes and seconds that are left. */
  const digits = computed(() => {
    const seconds = Math.floor(leftMs.value / 1000)
    const [day, hour, min] = [86_400, 3600, 60].map((unit) => Math.floor(seconds / unit)) as [number, number, number]
    return { day, hour: fixZero(hour % 24), min: fixZero(min % 60), second: fixZero(seconds % 60) }
  })

  return { cpState, digits, start, stopWatch }
}
