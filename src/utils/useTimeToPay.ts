import { onScopeDispose, readonly, ref, watch } from 'vue'
import type { Ref } from 'vue'
import { destinationTime, serverNow } from './dates'
import { fixZero } from './filters'

/** A time that is left, in ms, as "mm:ss", or "HH:mm:ss" with all whole hours. */
export function clockText(ms: number): string {
  const seconds = Math.floor(ms / 1000)
  const hours = Math.floor(seconds / 3600)
  const clock = `${fixZero(Math.floor(seconds / 60) % 60)}:${fixZero(seconds % 60)}`
  return hours ? `${fixZero(hours)}:${clock}` : clock
}

/**
 * `getCountDown` counts down to a deadline some minutes after the start, the back end's time as text or in ms, and
 * calls back with the time left once a second, at last with null. It returns the first text. A new one ends the one
 * before, and all end with the component. Call `useCountDown` in its setup.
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
 * The time that an order leaves for paying, in words; "" where it doesn't wait to be paid, or not any more. `deadlineOf`
 * tells its end in ms, whenever the order changes. `ranOut` is called when it has passed before the visitor's eyes.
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
