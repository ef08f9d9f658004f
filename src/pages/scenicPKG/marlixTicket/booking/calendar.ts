import { addDays } from '@/utils/dates'
import type { DailyTicket, Switch } from '../types'
import { CALENDAR_MONTHS, isOnSale, monthLater } from './days'

/** The calendar for choosing a later day than the form shows. */

export interface DayCell {
  /** "YYYY-MM-DD"; empty before the first of the month. */
  day: string
  /** The day of the month. */
  displayDay2: string
  isClosed: Switch
  saleNum: number
  /** `''` if the vendor sends none. */
  price: number | ''
  /** A weekend or a holiday. */
  isWeek: boolean
  isSelect: boolean
}

export interface CalendarMonth {
  currentTitle: string
  days: DayCell[]
}

const blank: DayCell = {
  day: '',
  displayDay2: '',
  isClosed: 'T',
  saleNum: 0,
  price: '',
  isWeek: false,
  isSelect: false,
}

const weekday = (date: string) => new Date(date).getUTCDay()

/** Returns the months from `beginDate` on, with the vendor's price and stock for each day. */
export function calendarOf(
  beginDate: string,
  allDaily: readonly DailyTicket[],
  holidays: readonly string[] = [],
  chosen = '',
): CalendarMonth[] {
  const daily = new Map(allDaily.map((record) => [record.rsvDate, record]))

  function cell(day: string): DayCell {
    const record = daily.get(day)
    return {
      day,
      displayDay2: `${Number(day.slice(8))}`,
      isClosed: record?.isClosed ?? 'T',
      saleNum: record?.saleNum ?? 0,
      price: record?.realPrice ?? '',
      isWeek: holidays.includes(day) || (Boolean(record) && [0, 6].includes(weekday(day))),
      isSelect: day === chosen,
    }
  }

  return Array.from({ length: CALENDAR_MONTHS }, (_, index) => {
    const first = monthLater(beginDate, index)
    const length = Number(addDays(monthLater(beginDate, index + 1), -1).slice(8))
    const days = Array.from({ length }, (_, later) => cell(addDays(first, later)))
    const [year, month] = first.split('-')
    return { currentTitle: `${year}年${month}月`, days: [...Array(weekday(first)).fill(blank), ...days] }
  })
}

export const canChoose = ({ isClosed, saleNum }: Pick<DayCell, 'isClosed' | 'saleNum'>) =>
  isOnSale({ rsvDate: '', isClosed, saleNum })

/** Returns three days that include the chosen one. The day before it comes first, if it can be bought. */
export function daysAround(months: readonly CalendarMonth[], chosen: string): Partial<DayCell>[] {
  const cells = months.flatMap(({ days }) => days)
  const find = (later: number) => cells.find(({ day }) => day === addDays(chosen, later))
  const before = find(-1)
  const from = before && canChoose(before) ? -1 : 0
  return [from, from + 1, from + 2].map((later) => find(later) ?? {})
}
