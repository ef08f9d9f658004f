import type { StayCalendar } from '@/store'
import { addDays, destinationDate, weekdayName } from '@/utils/dates'

/** A stay as the visitor has confirmed it in the calendar; the store's own default has fewer fields. */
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

/** The record of a stay: "今日" and "明日" in place of the weekdays of today's arrival and tomorrow's departure. */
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
