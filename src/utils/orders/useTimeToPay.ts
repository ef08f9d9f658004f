import { onScopeDispose, readonly, ref, watch } from 'vue'
import type { Ref } from 'vue'
import { destinationTime, serverNow } from '../dates'
import { fixZero } from '../filters'

/** Formats a remaining time in ms as "mm:ss", or from one hour on as "HH:mm:ss", with more than 24 hours if needed. */
export function clockText(ms: number): string {
  const seconds = Math.floor(ms / 1000)
  const hours = Math.floor(seconds / 3600)
  const clock = `${fixZero(Math.floor(seconds / 60) % 60)}:${fixZero(seconds % 60)}`
  return hours ? `${fixZero(hours)}:${clock}` : clock
}

/**
 * `getCountDown` counts down to a deadline some minutes after `start`, which is in the back end's format or in ms. It
 * calls back with the remaining time once a second, and at the end with `null`, and returns the first text. A new
 * countdown ends the previous one, and all end with the component. Call `useCountDown` in its setup.
 */
export function useCountDown(words = clockText) {
  let timer: ReturnType<typeof setTimeout> | undefined
  const stop = () => clearTimeout(timer)

  function getCountDown(
    start: string | number,
    minutes: number,
    callback: (text: string | null) => void,
  ): string | null {
    const deadline = (typeof start === 'number' ? start : destinationTime(start)) + minutes * 60_000
    function tick() {
      const left = deadline - serverNow()
      const text = left > 0 ? words(left) : null
      if (text !== null) timer = setTimeout(tick, 1000)
      callback(text)
      return text
    }
    stop()
    return tick()
  }

  onScopeDispose(stop)
  return { getCountDown, stop }
}

/**
 * The remaining time to pay an order, as text; "" if the order isn't waiting to be paid, or the time has run out.
 * `deadlineOf` returns the deadline in ms. It is called whenever the order changes. `ranOut` is called if the time runs
 * out while it is shown.
 */
export function useTimeToPay<T>(
  order: () => T | undefined,
  deadlineOf: (order: T) => number | undefined,
  ranOut: () => void,
  words = clockText,
): Readonly<Ref<string>> {
  const timeLeft = ref('')
  const { getCountDown, stop } = useCountDown(words)
  watch(
    order,
    (now) => {
      stop()
      timeLeft.value = ''
      const deadline = now && deadlineOf(now)
      if (!deadline) return
      getCountDown(deadline, 0, (text) => {
        const wasLeft = timeLeft.value
        timeLeft.value = text ?? ''
        if (!text && wasLeft) ranOut()
      })
    },
    { immediate: true },
  )
  return readonly(timeLeft)
}
