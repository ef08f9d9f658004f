import { computed, shallowRef, watch } from 'vue'
import { destinationTime, serverNow } from '@/utils/dates'
import { fixZero } from '@/utils/filters'
import { textOf } from '@/utils/requests/oddAnswers'
import { useNow } from '@/utils/useNow'

/**
 * The vendor's time in ms, by which its sales and groups begin and end: the time in the latest response, plus the time
 * that has really passed since. If no response has a time, the server's is used.
 */
export function useVendorClock(named: () => string | number | null | undefined = () => undefined) {
  const now = useNow()
  const response = shallowRef<{ time: number; at: number }>()
  watch(
    named,
    (text) => {
      const time = /^\d+$/.test(textOf(text)) ? Number(text) : destinationTime(textOf(text))
      response.value = time ? { time, at: serverNow() } : undefined
    },
    { immediate: true, flush: 'sync' },
  )
  return computed(() => {
    if (!response.value) return now.value
    // After the phone has slept, `now` may still be the time at which it went to sleep.
    return response.value.time + Math.max(0, now.value - response.value.at)
  })
}

export type Phase = 'before' | 'running' | 'over'

/** The phase of something that begins and ends, and the time left in it. Times are in the vendor's format, or in ms. */
export function phaseOf(start: string | number, end: string | number, now: number) {
  const ms = (time: string | number) => (/^\d+$/.test(`${time}`) ? Number(time) : destinationTime(`${time}`))
  const [begins, ends] = [ms(start), ms(end)]
  if (now < begins) return { phase: 'before' as Phase, left: begins - now }
  return now < ends ? { phase: 'running' as Phase, left: ends - now } : { phase: 'over' as Phase, left: 0 }
}

/** Splits the time that is left into whole days, and hours, minutes and seconds of two digits each. */
export function splitTime(ms: number) {
  const seconds = Math.max(0, Math.floor(ms / 1000))
  const rest = [Math.floor(seconds / 3600) % 24, Math.floor(seconds / 60) % 60, seconds % 60].map(fixZero)
  return { days: Math.floor(seconds / 86_400), clock: rest as [string, string, string] }
}

/** The time that is left, in words: "2天01:30:00". */
export function timeText(ms: number): string {
  const { days, clock } = splitTime(ms)
  return `${days ? `${days}天` : ''}${clock.join(':')}`
}
