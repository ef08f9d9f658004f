import { RequestFailure } from '@/utils/requests/http'
import { runInSequence } from '@/utils/requests/lostAnswers'
import { tripDaysOf } from '../schedule/copyTour'
import { saveTour } from './api'
import type { SavedTour } from './api'
import { withoutPlaces } from './days'
import { entryOf, forgetSent, keepTour, keptTour, loadTours, lostTour, noteSent } from './keptTours'
import type { KeptTour } from './keptTours'
import type { RouteDay } from './records'

/** A tour that the visitor has put together. */
export interface OwnTour {
  name: string
  days: readonly RouteDay[]
  /** Empty if the tour was made without a route. */
  strategyId: string
  indexImg?: string
  /** The area that it was made for. */
  dst?: string
}

const newFields = [
  ...(['hotelIds', 'foodIds', 'scenicIds', 'countryIds', 'entertainmentIds', 'shoppingIds'] as const),
  ...(['attention', 'name', 'dayTrip', 'strategyId'] as const),
]

const newDays = (days: readonly RouteDay[]): Partial<RouteDay>[] =>
  days.map((day) => Object.fromEntries(newFields.map((field) => [field, day[field]])))

/**
 * Saves a new tour, unless there is an equal one: the visitor may have left the page during the save, and saved the
 * tour again. If the response to an earlier attempt was lost, but the list has the tour, that one is updated instead.
 */
export const addTour = (draft: string, tour: OwnTour): Promise<void> => runInSequence('tour', () => add(draft, tour))

async function add(draft: string, { name, days, strategyId, indexImg, dst }: OwnTour): Promise<void> {
  const earlier = lostTour(draft)
  const tours = await loadTours()
  const saved = earlier && entryOf(tours, earlier)
  const textOf = (one: Pick<OwnTour, 'name' | 'days'>) => JSON.stringify([one.name, newDays(one.days)])
  const isEqual = (one: KeptTour | undefined) => one && textOf(one) === textOf({ name, days })
  if (!saved && tours.some(({ id }) => isEqual(keptTour(id)))) return

  const kept = { name, indexImg, days: [...days] }
  const tour: SavedTour = {
    dst,
    days: days.length,
    name,
    indexImg,
    strategyId,
    type: 1,
    dtos: newDays(days),
  }
  if (saved) {
    await saveTour({ ...tour, id: saved.id })
    keepTour(saved.id, kept)
    return
  }

  const sent = { ...kept, draft, before: earlier?.before ?? tours.map(({ id }) => `${id}`) }
  noteSent(sent)
  try {
    await saveTour(tour)
    noteSent({ ...sent, isSaved: true })
  } catch (error) {
    const isLost = error instanceof RequestFailure
    // If the response was lost, look for the tour in the list. If it isn't found, the next attempt looks again.
    if (isLost && entryOf(await loadTours().catch(() => []), sent)) return
    if (!isLost) forgetSent(draft)
    throw error
  }
}

/** Saves a tour that is in the visitor's list. With a `startDate`, its days also get their dates and cards. */
export async function updateTour(id: string, { name, days, strategyId, indexImg }: OwnTour, startDate = '') {
  const tripDays = startDate ? tripDaysOf(days, startDate) : []
  const dated = days.map((day, index): RouteDay => {
    const { travelDate, cardList } = tripDays[index] ?? day
    return { ...day, travelDate, cardList }
  })
  // The visitor may have left during an earlier save, and changed the tour again: the last save must win.
  await runInSequence('tour', async () => {
    await saveTour({ id, name, strategyId, type: 1, dtos: dated.map(withoutPlaces) })
    keepTour(id, { name, indexImg, days: dated })
  })
}
