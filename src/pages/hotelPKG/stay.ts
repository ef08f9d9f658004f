import type { StayCalendar } from '@/store'
import { addDays, destinationDate, weekdayName } from '@/utils/dates'

/** A stay that the visitor has confirmed in the calendar. The store's default has fewer fields. */
export interface ChosenStay extends StayCalendar {
  startYear: number
  startFullDate: string
  endYear: number
  endFullDate: string
  /** All its days, the first and the last one included. */
  checkInArr: string[]
}

/** The nights between two "YYYY-MM-DD" days. */
export const nightsBetween = (startDate: string, endDate: string): number =>
  Math.round((Date.parse(endDate) - Date.parse(startDate)) / 86_400_000)

/** Returns the record of a stay. An arrival today has "今日" for its weekday, and a departure tomorrow "明日". */
export function stayOf(startDate: string, endDate: string): ChosenStay {
  const today = destinationDate()
  const checkInDays = nightsBetween(startDate, endDate)
  return {
    startYear: Number(startDate.slice(0, 4)),
    startDate,
    startFullDate: startDate,
    startWeek: startDate === today ? '今日' : weekdayName(startDate),
    endYear: Number(endDate.slice(0, 4)),
    endDate,
    endFullDate: endDate,
    endWeek: endDate === addDays(today, 1) ? '明日' : weekdayName(endDate),
    checkInDays,
    checkInArr: Array.from({ length: checkInDays + 1 }, (_, day) => addDays(startDate, day)),
  }
}
