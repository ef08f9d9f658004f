import { addDays, destinationMoment } from '@/utils/dates'

/** The times of arrival that guests can choose: from the afternoon on, and in the night after it. */

export interface Arrival {
  label: string
  /** "HH:mm". */
  value: string
  /** That time has passed. */
  isOver: boolean
}

const hour = (number: number) => `${`${number}`.padStart(2, '0')}:00`
const hours = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, index) => hour(from + index))

/** The choices for a stay from `startDate`. `now` is in ms. */
export function arrivals(startDate: string, now: number): Arrival[] {
  const moment = destinationMoment(now)
  const isOver = (date: string, value: string) => `${date} ${value}:00` <= moment
  const nextDay = addDays(startDate, 1)
  return [
    ...hours(14, 23).map((value) => ({ label: value, value, isOver: isOver(startDate, value) })),
    ...hours(0, 6).map((value) => ({ label: `次日${value}`, value, isOver: isOver(nextDay, value) })),
  ]
}

/** The time that the visitor has chosen, unless it has passed. Otherwise the first that hasn't passed, or the last. */
export const arrivalOf = (choices: readonly Arrival[], chosen: string): Arrival =>
  choices.find(({ value, isOver }) => value === chosen && !isOver) ??
  choices.find(({ isOver }) => !isOver) ??
  choices.at(-1)!
