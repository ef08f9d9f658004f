import { computed, shallowRef, watch } from 'vue'
import { destinationTime, serverNow } from '@/utils/dates'
import { fixZero } from '@/utils/filters'
import { textOf } from '@/utils/oddAnswers'
import { useNow } from '@/utils/useNow'

/**
 * The vendor's time in ms, by which its sales and groups begin and end: what the newest answer has named, and what has
 * really passed since. Where no answer names one it is the server's.
 */
export function useVendorClock(named: () => string | number | null | undefined = () => undefined) {
  const now = useNow()
  const answer = shallowRef<{ time: number; at: number }>()
  watch(
    named,
    (text) => {
      const time = /^\d+$/.test(textOf(text)) ? Number(text) : destinationTime(textOf(text))
      answer.value = time ? { time, at: serverNow() } : undefined
    },
    { immediate: true, flush: 'sync' },
  )
  return computed(() => {
    if (!answer.value) return now.value
    // The clock on the screen may still stand where the phone went to rest.
    return answer.value.time + Math.max(0, now.value - answer.value.at)
  })
}

export type Phase = 'before' | 'running' | 'over'

/** How far something is that begins and ends; times as the vendor writes them, or in ms. */
export function phaseOf(start: string | number, end: string | number, now: number) {
  const ms = (time: string | number) => (/^\d+$/.test(`${time}`) ? Number(time) : destinationTime(`${time}`))
  const [begins, ends] = [ms(start), ms(end)]
  if (now < begins) return { phase: 'before' as Phase, left: begins - now }
  return now < ends ? { phase: 'running' as Phase, left: ends - now } : { phase: 'over' as Phase, left: 0 }
}

/** A time that is left: whole days, and the rest in two digits each. */
export function splitTime(ms: number) {
  const seconds = Math.max(0, Math.floor(ms / 1000))
  const rest = [Math.floor(seconds / 3600) % 24, Math.floor(seconds / 60) % 60, seconds % 60].map(fixZero)
  return { days: Math.floor(seconds / 86_400), clock: rest as [string, string, string] }
}

/** The same in words: "2天01:30:00". */
export function timeText(ms: number): string {
  const { days, clock } = splitTime(ms)
  return `${days ? `${days}天` : ''}${clock.join(':')}`
}
