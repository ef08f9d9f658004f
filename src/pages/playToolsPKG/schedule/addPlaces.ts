import { makeSure } from '@/utils/lostAnswers'
import { createDays, fetchStoredDay } from './api'
import type { StoredCard, TripDayChange } from './api'
import { cardsOf, placeKey } from './storedCards'

/** The places chosen for each date. */
export type ChosenPlaces = Record<string, StoredCard[]>

/** What was chosen beside these. */
export const without = (chosen: ChosenPlaces, others: ChosenPlaces): ChosenPlaces =>
  Object.fromEntries(
    Object.entries(chosen).map(([date, cards]) => {
      const known = new Set(others[date]?.map(placeKey))
      return [date, cards.filter((card) => !known.has(placeKey(card)))]
    }),
  )

/** The days that still lack something that was chosen, each with all that it is to hold. */
async function findLacking(chosen: ChosenPlaces): Promise<TripDayChange[]> {
  const days = await Promise.all(
    Object.entries(chosen).map(async ([travelDate, cards]) => {
      const day = await fetchStoredDay(travelDate)
      const stored = cardsOf(day)
      const known = new Set(stored.map(placeKey))
      const lacking = cards.filter((card) => !known.has(placeKey(card)))
      return lacking.length ? [{ id: day?.id ?? '', travelDate, cardList: [...lacking, ...stored] }] : []
    }),
  )
  return days.flat()
}

/**
 * Adds places to what the dates have already. What is stored is asked for right before, as a date loses what isn't sent
 * along; so a second try, after an answer that got lost, adds nothing twice.
 */
export async function addPlaces(chosen: ChosenPlaces): Promise<void> {
  const days = await findLacking(chosen)
  if (!days.length) return
  await makeSure(
    () => createDays(days).then(() => true),
    async () => !(await findLacking(chosen)).length || undefined,
  )
}
