import { addDays } from '@/utils/dates'

/** Stays of nights that follow one another, out of the nights on which there is a room. Days as "YYYY-MM-DD". */

/** The nights from one day to the day of leaving. */
export function nightsOf(from: string, to: string): string[] {
  const nights = []
  for (let night = from; night < to; night = addDays(night, 1)) nights.push(night)
  return nights
}

/** The days that can be tapped once the stay begins on `from`: up to the first day without a room, which is for leaving. */
export function daysFrom(nights: readonly string[], from: string): string[] {
  let last = from
  while (nights.includes(last)) last = addDays(last, 1)
  return [...nights.filter((night) => night < last), last]
}
