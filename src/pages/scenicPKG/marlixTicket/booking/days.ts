import { addDays, destinationDate, destinationTime, serverNow, weekdayName } from '@/utils/dates'
import type { DailyTicket, TicketDetail, TicketSaleRules } from '../types'

/** The days on which a ticket can be used. Dates are the destination's, "YYYY-MM-DD". */

/** How far beyond the first bookable day the app looks for open days. Only the calendar loads later ones. */
const SOON_DAYS = 40
const STRIP_DAYS = 3
export const CALENDAR_MONTHS = 6

/** The rules for when a ticket or a package is sold. */
export interface SaleRules {
  detail: Pick<TicketDetail, 'preTimeMin' | 'preTimeMax'>
  rules: Pick<Partial<TicketSaleRules>, 'beginDate' | 'todayBuyEndTime'>
  /** Only the first open day can be bought. */
  onlyFirstDay: boolean
  /** False if there is no date to choose. */
  hasDates?: boolean
}

export const isOnSale = ({ isClosed, saleNum }: DailyTicket): boolean => isClosed !== 'T' && Number(saleNum) > 0

/**
 * The first day that can be booked now: the first day of the sale if it hasn't begun. Otherwise today plus
 * `preTimeMin`, and a day later if today's sale is over.
 */
export function firstBookableDay({ detail, rules }: SaleRules, now = serverNow()): string {
  const begin = rules.beginDate?.slice(0, 10)
  if (begin && now <= destinationTime(begin)) return begin
  const today = destinationDate(now)
  const isOver = rules.todayBuyEndTime && now > destinationTime(`${today} ${rules.todayBuyEndTime}`)
  return addDays(today, (detail.preTimeMin ?? 0) + (isOver ? 1 : 0))
}

export type Period = [from: string, to: string]

const earlier = (a: string, b: string) => (a < b ? a : b)

/** The last day that can be booked now. A day in the distant future if the product sets no limit. */
const lastBookableDay = ({ detail }: SaleRules, now: number): string =>
  detail.preTimeMax == null ? '9999-12-31' : addDays(destinationDate(now), detail.preTimeMax)

/** The period that is searched for the next open days. */
export function nextPeriod(product: SaleRules, now = serverNow()): Period {
  const first = firstBookableDay(product, now)
  return [first, earlier(addDays(first, SOON_DAYS), lastBookableDay(product, now))]
}

/** Returns the first day of the month that is `months` later than `date`. */
export function monthLater(date: string, months: number): string {
  const [year, month] = date.split('-').map(Number)
  return new Date(Date.UTC(year!, month! - 1 + months, 1)).toISOString().slice(0, 10)
}

/** The periods that the calendar loads, month by month: the vendor returns no more than 31 days at once. */
export function calendarPeriods(product: SaleRules, now = serverNow()): Period[] {
  const first = firstBookableDay(product, now)
  const last = lastBookableDay(product, now)
  return Array.from({ length: CALENDAR_MONTHS }, (_, index): Period => [
    index ? monthLater(first, index) : first,
    earlier(addDays(monthLater(first, index + 1), -1), last),
  ]).filter(([from, to]) => from <= to)
}

/** The next days that can be bought, from the `wanted` one on if it is among them. */
export function nextDays(days: readonly DailyTicket[], { onlyFirstDay }: SaleRules, wanted?: string): DailyTicket[] {
  const open = days.filter(isOnSale)
  if (onlyFirstDay) return open.slice(0, 1)
  const from = Math.max(
    0,
    open.findIndex(({ rsvDate }) => rsvDate === wanted),
  )
  return open.slice(from, from + STRIP_DAYS)
}

/** "今天", "明天", else the weekday. */
export function dayName(date: string, now = serverNow()): string {
  const today = destinationDate(now)
  if (date === today) return '今天'
  return date === addDays(today, 1) ? '明天' : weekdayName(date)
}
