import { emit } from '@/kit/events'
import { addDays } from '@/utils/dates'
import { placesOf } from '../tours/days'
import { kindKeys, placeName, tourKinds } from '../tours/kinds'
import type { KindKey } from '../tours/kinds'
import type { RouteDay, TourPlace } from '../tours/records'
import { compareDays, complete, extendDays } from './addPlaces'
import { changeDays, createTourDays } from './api'
import type { StoredCard, TripDayChange } from './api'

/** As what a place of each kind is stored. */
const cardTypes: Record<KindKey, (place: TourPlace) => number> = {
  scenic: () => 1,
  food: () => 8,
  hotel: ({ marlixCode }) => (marlixCode ? 7 : 0),
  country: () => 2,
  shopping: () => 4,
  entertainment: () => 3,
}

const cardsOf = (day: RouteDay): StoredCard[] =>
  kindKeys.flatMap((key) =>
    placesOf(day, key).map((place) => ({
      cardDataType: cardTypes[key](place),
      cardDataId: place[tourKinds[key].id] ?? '',
      name: placeName(place),
    })),
  )

const nameless = (cards: readonly StoredCard[]): StoredCard[] =>
  cards.map(({ cardDataType, cardDataId }) => ({ cardDataType, cardDataId }))

/** The days of a tour as new days of the trip assistant, from a "YYYY-MM-DD" date on. */
export const tripDaysOf = (tour: readonly RouteDay[], startDate: string): TripDayChange[] =>
  tour.map((day, index) => ({ travelDate: addDays(startDate, index), cardList: nameless(cardsOf(day)) }))

/**
 * Takes a tour's days over into the trip assistant. Where a date has something already, such as the same tour before it
 * was changed, it gets what it lacks.
 */
export async function copyTour(tour: readonly RouteDay[], startDate: string): Promise<void> {
  const chosen = Object.fromEntries(tour.map((day, index) => [addDays(startDate, index), cardsOf(day)]))
  await changeDays(async () => {
    const days = await compareDays(chosen)
    await extendDays(days.filter(({ stored }) => stored.length))
    await complete(
      days.filter(({ stored }) => !stored.length),
      (empty) => createTourDays(empty.map(({ travelDate, lacking }) => ({ travelDate, cardList: nameless(lacking) }))),
    )
  })
  emit('refreshSchedule')
}
