import { emit } from '@/kit/events'
import { recoverIfLost } from '@/utils/lostAnswers'
import { changeDays, createDays, fetchStoredDay } from './api'
import type { StoredCard } from './api'
import { cardsBeside, cardsOf } from './storedCards'

/** The places chosen for each date. */
export type ChosenPlaces = Record<string, StoredCard[]>

/** What was chosen beside these. */
export const without = (chosen: ChosenPlaces, others: ChosenPlaces): ChosenPlaces =>
  Object.fromEntries(Object.entries(chosen).map(([date, cards]) => [date, cardsBeside(cards, others[date])]))

interface ComparedDay {
  id: string | number
  travelDate: string
  stored: StoredCard[]
  /** What was chosen and isn't stored yet. */
  lacking: StoredCard[]
}

const lacksPlaces = ({ lacking }: ComparedDay) => lacking.length > 0

/**
 * What is stored for the dates, beside what was chosen for them. It is asked for right before something is added: so a
 * second try, after an answer that got lost, adds nothing twice.
 */
export const compareDays = (chosen: ChosenPlaces): Promise<ComparedDay[]> =>
  Promise.all(
    Object.entries(chosen).map(async ([travelDate, cards]) => {
      const day = await fetchStoredDay(travelDate)
      const stored = cardsOf(day)
      return { id: day?.id ?? '', travelDate, stored, lacking: cardsBeside(cards, stored) }
    }),
  )

/** Adds what the days lack, if anything. Who looks after an answer that got lost finds whether it was added. */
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

/** Completes days that may hold something already: they lose what isn't sent along. */
export const extendDays = (days: readonly ComparedDay[]): Promise<void> =>
  complete(days.filter(lacksPlaces), (lackingDays) =>
    createDays(
      lackingDays.map(({ id, travelDate, lacking, stored }) => ({ id, travelDate, cardList: [...lacking, ...stored] })),
    ),
  )

/** Adds places to what the dates have already. */
export async function addPlaces(chosen: ChosenPlaces): Promise<void> {
  await changeDays(async () => extendDays(await compareDays(chosen)))
  emit('refreshSchedule')
}
