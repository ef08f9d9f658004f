/** All dates and times are the destination's, UTC+8, wherever this runs: "YYYY-MM-DD" and "YYYY-MM-DD HH:mm:ss". */

const dayMs = 24 * 3600_000
const inDestination = (ms: number) => new Date(ms + 8 * 3600_000).toISOString()

/** The date `later` days from today, or before today if negative. */
export const day = (later = 0) => inDestination(Date.now() + later * dayMs).slice(0, 10)

/** A time on the day that is `later` days from today: `moment(-3, '09:30:00')`. The default is the current time. */
export const moment = (later = 0, time = inDestination(Date.now()).slice(11, 19)) => `${day(later)} ${time}`

/** The time `later` minutes from now, or before now if negative. */
export const minutes = (later: number) =>
  inDestination(Date.now() + later * 60_000)
    .slice(0, 19)
    .replace('T', ' ')

/** The number of days from today to a date. */
export const daysAhead = (date: string) => Math.round((Date.parse(date.slice(0, 10)) - Date.parse(day())) / dayMs)

/** All days of a period, including the first and the last. */
export function days(from: string, to: string): string[] {
  const first = daysAhead(from)
  return Array.from({ length: Math.max(0, daysAhead(to) - first + 1) }, (_, index) => day(first + index))
}

/** The days that can be booked: from today for ninety days. */
export const bookable = () => days(day(), day(90))

/** "MM-DD". */
export const holidays = [
  '01-01',
  '05-01',
  '05-02',
  '05-03',
  '05-04',
  '05-05',
  ...[1, 2, 3, 4, 5, 6, 7].map((d) => `10-0${d}`),
]

/** Holidays and the nights before a free day cost more. */
export function priceOn(date: string, usual: number): number {
  const weekday = new Date(date).getUTCDay()
  const rise = holidays.includes(date.slice(5)) ? 1.5 : weekday === 5 || weekday === 6 ? 1.2 : 1
  return Math.round(usual * rise)
}

/**
 * The stock on a day. `name` identifies the item: each has its own sold-out days. From today to the day after tomorrow
 * there is always enough, so that journeys can buy. Later some days are sold out, and others nearly.
 */
export function stockOn(date: string, name: string, usual: number): number {
  const ahead = daysAhead(date)
  if (ahead < 0 || ahead > 90) return 0
  let chance = 0
  for (const letter of name) chance = (chance * 31 + letter.charCodeAt(0)) % 997
  const turn = (chance + ahead * 7) % 13
  if (ahead > 2 && turn === 0) return 0
  if (ahead > 2 && turn === 1) return Math.min(usual, 3)
  return Math.round(usual * (1 - turn / 26))
}
