import { ref } from 'vue'
import { textOf } from './oddAnswers'

/**
 * The destination's time, UTC+8, whatever the phone's clock says. Every answer that names the server's
 * time sets the clock right, so that a sale doesn't open early on a phone that runs ahead.
 */
const ZONE_MS = 8 * 3600_000
const DAY_MS = 86_400_000
const weekdays = ['周日', '周一', '周二', '周三', '周四', '周五', '周六']

let aheadMs = 0

/** The destination's day when it was last looked at. Only a signal: what is computed or drawn by the clock hears it. */
const day = ref('')
let midnight: ReturnType<typeof setTimeout> | undefined

/** Call when the app comes to the front: midnight may have passed without it. From then on it isn't missed. */
export function followDay(): void {
  clearTimeout(midnight)
  const now = serverNow()
  day.value = destinationDate(now)
  midnight = setTimeout(followDay, DAY_MS - ((now + ZONE_MS) % DAY_MS))
}

/**
 * Sets the clock by an answer that carries the server's time in ms. It was written at some moment between the asking
 * and now; a clock that fits in there stays as it is. `stepMs`: the time was cut to whole steps of this length.
 */
export function adoptServerTime(time: number, askedAt: number, stepMs = 1): void {
  const least = time - Date.now()
  const most = time + stepMs - askedAt
  const before = aheadMs
  aheadMs = Math.min(Math.max(aheadMs, least), most)
  if (midnight && aheadMs !== before) followDay()
}

/**
 * The time now in ms, by the server's clock once one has been heard. What a page computes or draws by it, or by the
 * `destinationDate` of today, is computed anew when a new day begins: keep neither in a constant of its setup.
 */
export function serverNow(): number {
  void day.value
  return Date.now() + aheadMs
}

/**
 * Whether something was noted by the phone's clock no longer than so long ago. A time that lies ahead was noted before
 * the clock was set back, and tells nothing.
 */
export function isRecent(noted: number | null | undefined, withinMs: number): boolean {
  const ageMs = Date.now() - (noted ?? NaN)
  return ageMs >= 0 && ageMs <= withinMs
}

/** The date at the destination as "YYYY-MM-DD". */
export const destinationDate = (time = serverNow()): string => new Date(time + ZONE_MS).toISOString().slice(0, 10)

/** A time at the destination as the back end writes it: "YYYY-MM-DD HH:mm:ss". */
export const destinationMoment = (time = serverNow()): string =>
  new Date(time + ZONE_MS).toISOString().slice(0, 19).replace('T', ' ')

/** A time that the back end writes, "YYYY-MM-DD HH:mm:ss" or a part of it, in ms. NaN where it is none. */
export function destinationTime(text: string | null | undefined): number {
  const [, year, month, day, hour = 0, minute = 0, second = 0] =
    /^(\d{4})[-/](\d{1,2})[-/](\d{1,2})(?:[ T](\d{1,2}):(\d{1,2})(?::(\d{1,2}))?)?/.exec(textOf(text).trim()) ?? []
  return Date.UTC(Number(year), Number(month) - 1, Number(day), +hour, +minute, +second) - ZONE_MS
}

/** The "YYYY-MM-DD" date so many days later; earlier if negative. */
export const addDays = (date: string, days: number): string =>
  new Date(Date.parse(date) + days * DAY_MS).toISOString().slice(0, 10)

/** "周日" to "周六" for a "YYYY-MM-DD" date. */
export const weekdayName = (date: string): string => weekdays[new Date(date).getUTCDay()] ?? ''

/** The "YYYY-MM-DD" date so many months later; the last day of that month where it has no such day. */
export function addMonths(date: string, months: number): string {
  const [year = 0, month = 1, day = 1] = date.split('-').map(Number)
  const length = new Date(Date.UTC(year, month + months, 0)).getUTCDate()
  return new Date(Date.UTC(year, month - 1 + months, Math.min(day, length))).toISOString().slice(0, 10)
}

/** The time so many months later, on the same hour at the destination. NaN stays NaN. */
export const monthsLater = (time: number, months: number): number =>
  time && destinationTime(addMonths(destinationDate(time), months) + destinationMoment(time).slice(10))

/** Calendars on the screen count in the phone's own time: the date for a "YYYY-MM-DD" day there, and back. */
export const dateOnPhone = (day: string): Date => new Date(`${day}T00:00:00`)
export const dayOnPhone = (date: Date): string =>
  [date.getFullYear(), date.getMonth() + 1, date.getDate()].map((part) => `${part}`.padStart(2, '0')).join('-')
