import { emit } from '@/kit/events'
import { addDays } from '@/utils/dates'
import { placesOf } from '../tours/days'
import { kindKeys, placeName, tourKinds } from '../tours/kinds'
import type { KindKey } from '../tours/kinds'
import type { RouteDay, TourPlace } from '../tours/records'
import { compareDays, complete, extendDays } from './addPlaces'
import { cardTypes, changeDays, createTourDays } from './api'
import type { StoredCard, TripDayChange } from './api'

/** The `cardDataType` of a place, by its kind. */
const typeOf: Record<KindKey, (place: TourPlace) => number> = {
  scenic: () => cardTypes.SCENIC,
  food: () => cardTypes.FOOD,
  hotel: ({ marlixCode }) => (marlixCode ? cardTypes.VENDOR_HOTEL : cardTypes.HOTEL),
  country: () => cardTypes.COUNTRY,
  shopping: () => cardTypes.SHOPPING,
  entertainment: () => cardTypes.ENTERTAINMENT,
}

const cardsOf = (day: RouteDay): StoredCard[] =>
  kindKeys.flatMap((key) =>
    placesOf(day, key).map((place) => ({
      cardDataType: typeOf[key](place),
      cardDataId: place[tourKinds[key].id] ?? '',
      name: placeName(place),
    })),
  )

const nameless = (cards: readonly StoredCard[]): StoredCard[] =>
  cards.map(({ cardDataType, cardDataId }) => ({ cardDataType, cardDataId }))

/** Converts a tour to new days of the trip assistant, starting on a "YYYY-MM-DD" date. */
export const tripDaysOf = (tour: readonly RouteDay[], startDate: string): TripDayChange[] =>
  tour.map((day, index) => ({ travelDate: addDays(startDate, index), cardList: nameless(cardsOf(day)) }))

/**
 * Copies a tour's days to the trip assistant. If a date already has places, such as those of the same tour before it
 * was changed, only the missing ones are added.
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
