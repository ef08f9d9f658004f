import { addDays } from '@/utils/dates'

/** Stays consist of consecutive nights with a free room. Days are "YYYY-MM-DD". */

/** Returns the nights from the day of arrival to the day of departure. */
export function nightsOf(from: string, to: string): string[] {
  const nights = []
  for (let night = from; night < to; night = addDays(night, 1)) nights.push(night)
  return nights
}

/**
 * Returns the days that can be tapped once `from` was tapped as the day of arrival. The last one is the first day
 * without a room, as visitors can still leave on it.
 */
export function daysFrom(nights: readonly string[], from: string): string[] {
  let last = from
  while (nights.includes(last)) last = addDays(last, 1)
  return [...nights.filter((night) => night < last), last]
}
