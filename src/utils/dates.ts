import { ref, watch } from 'vue'
import { textOf } from './requests/oddAnswers'

/**
 * The destination's time, UTC+8, whatever the phone's clock says. Every response with the server's time corrects it, so
 * that a sale doesn't open early on a phone whose clock is ahead.
 */

const ZONE_MS = 8 * 3600_000
const DAY_MS = 86_400_000
const weekdays = ['周日', '周一', '周二', '周三', '周四', '周五', '周六']

let aheadMs = 0

/** The destination's date at the last check. Only used to update whatever is computed or rendered by the clock. */
const day = ref('')
let midnight: ReturnType<typeof setTimeout> | undefined

/** Updates `day` now and at every midnight. Call it when the app comes to the front, as it may have missed one. */
export function followDay(): void {
  clearTimeout(midnight)
  const now = serverNow()
  day.value = destinationDate(now)
  midnight = setTimeout(followDay, DAY_MS - ((now + ZONE_MS) % DAY_MS))
}

/**
 * Corrects the clock by the server's time in ms, which a response contains. The server wrote that time at some moment
 * between `askedAt` and now: a clock that agrees with this isn't changed. The server has rounded its time down to a
 * multiple of `stepMs`.
 */
export function adoptServerTime(time: number, askedAt: number, stepMs = 1): void {
  const least = time - Date.now()
  const most = time + stepMs - askedAt
  const before = aheadMs
  aheadMs = Math.min(Math.max(aheadMs, least), most)
  if (midnight && aheadMs !== before) followDay()
}

/**
 * The current time in ms, by the server's clock as soon as a response has included its time. Whatever a page computes
 * or renders from this time, or from today's `destinationDate`, updates when a new day begins. A constant in the page's
 * setup wouldn't.
 */
export function serverNow(): number {
  void day.value
  return Date.now() + aheadMs
}

/**
 * Whether a time by the phone's clock is at most `withinMs` ago. A time in the future was noted before the clock was
 * set back, and doesn't count.
 */
export function isRecent(noted: number | null | undefined, withinMs: number): boolean {
  const ageMs = Date.now() - (noted ?? NaN)
  return ageMs >= 0 && ageMs <= withinMs
}

/** The date at the destination as "YYYY-MM-DD". */
export const destinationDate = (time = serverNow()): string => new Date(time + ZONE_MS).toISOString().slice(0, 10)

/** Runs when a new day begins at the destination, for data that is only right today. Call it in setup. */
export const onNewDay = (run: () => unknown) =>
  void watch(
    () => destinationDate(),
    () => run(),
  )

/** A time at the destination in the back end's format: "YYYY-MM-DD HH:mm:ss". */
export const destinationMoment = (time = serverNow()): string =>
  new Date(time + ZONE_MS).toISOString().slice(0, 19).replace('T', ' ')

/** Converts a time in the back end's format, "YYYY-MM-DD HH:mm:ss" or a part of it, to ms. NaN if it isn't a time. */
export function destinationTime(text: string | null | undefined): number {
  const [, year, month, day, hour = 0, minute = 0, second = 0] =
    /^(\d{4})[-/](\d{1,2})[-/](\d{1,2})(?:[ T](\d{1,2}):(\d{1,2})(?::(\d{1,2}))?)?/.exec(textOf(text).trim()) ?? []
  return Date.UTC(Number(year), Number(month) - 1, Number(day), +hour, +minute, +second) - ZONE_MS
}

/** Adds days to a "YYYY-MM-DD" date, or subtracts them if negative. */
export const addDays = (date: string, days: number): string =>
  new Date(Date.parse(date) + days * DAY_MS).toISOString().slice(0, 10)

/** "周日" to "周六" for a "YYYY-MM-DD" date. */
export const weekdayName = (date: string): string => weekdays[new Date(date).getUTCDay()] ?? ''

/** Adds months to a "YYYY-MM-DD" date. If that month has no such day, returns its last one. */
export function addMonths(date: string, months: number): string {
  const [year = 0, month = 1, day = 1] = date.split('-').map(Number)
  const length = new Date(Date.UTC(year, month + months, 0)).getUTCDate()
  return new Date(Date.UTC(year, month - 1 + months, Math.min(day, length))).toISOString().slice(0, 10)
}

/** Adds months to a time in ms, and keeps the time of day at the destination. NaN stays NaN. */
export const monthsLater = (time: number, months: number): number =>
  time && destinationTime(addMonths(destinationDate(time), months) + destinationMoment(time).slice(10))

/** Calendars on the screen use the phone's time zone: these convert a "YYYY-MM-DD" day to a date there, and back. */
export const dateOnPhone = (day: string): Date => new Date(`${day}T00:00:00`)
export const dayOnPhone = (date: Date): string =>
  [date.getFullYear(), date.getMonth() + 1, date.getDate()].map((part) => `${part}`.padStart(2, '0')).join('-')
