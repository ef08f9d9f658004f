import { emit } from '@/kit/events'
import { recoverIfLost } from '@/utils/requests/lostAnswers'
import { changeDays, createDays, fetchStoredDay } from './api'
import type { StoredCard } from './api'
import { cardsBeside, cardsOf } from './storedCards'

/** The places chosen for each date. */
export type ChosenPlaces = Record<string, StoredCard[]>

/** The chosen places that aren't among `others`. */
export const without = (chosen: ChosenPlaces, others: ChosenPlaces): ChosenPlaces =>
  Object.fromEntries(Object.entries(chosen).map(([date, cards]) => [date, cardsBeside(cards, others[date])]))

interface ComparedDay {
  id: string | number
  travelDate: string
  stored: StoredCard[]
  /** The chosen places that aren't stored yet. */
  lacking: StoredCard[]
}

const lacksPlaces = ({ lacking }: ComparedDay) => lacking.length > 0

/**
 * Compares the chosen places with those that are stored. Call this right before adding any, so that a retry after a
 * lost response adds nothing twice.
 */
export const compareDays = (chosen: ChosenPlaces): Promise<ComparedDay[]> =>
  Promise.all(
    Object.entries(chosen).map(async ([travelDate, cards]) => {
      const day = await fetchStoredDay(travelDate)
      const stored = cardsOf(day)
      return { id: day?.id ?? '', travelDate, stored, lacking: cardsBeside(cards, stored) }
    }),
  )

/** Sends the days if they lack any places. If the response is lost, checks whether the places were added. */
export async function complete(
  days: readonly ComparedDay[],
  send: (days: readonly ComparedDay[]) => Promise<unknown>,
): Promise<void> {
  if (!days.some(lacksPlaces)) return
  const chosen = Object.fromEntries(days.map(({ travelDate, lacking }) => [travelDate, lacking]))
  await recoverIfLost(
    () => send(days).then(() => true),
    async () => !(await compareDays(chosen)).some(lacksPlaces) || undefined,
  )
}

/**
 * Adds the lacking places to days that may already have others. The stored places are sent again, or the days would
 * lose them.
 */
export const extendDays = (days: readonly ComparedDay[]): Promise<void> =>
  complete(days.filter(lacksPlaces), (lackingDays) =>
    createDays(
      lackingDays.map(({ id, travelDate, lacking, stored }) => ({ id, travelDate, cardList: [...lacking, ...stored] })),
    ),
  )

/** Adds places to those that the dates already have. */
export async function addPlaces(chosen: ChosenPlaces): Promise<void> {
  await changeDays(async () => extendDays(await compareDays(chosen)))
  emit('refreshSchedule')
}
