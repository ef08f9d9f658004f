import { emit } from '@/kit/events'
import { addDays } from '@/utils/dates'
import { addOnce } from '@/utils/lostAnswers'
import { listOf } from '@/utils/oddAnswers'
import { createTourDays, fetchStoredDay } from './api'
import type { StoredCard, TripDayChange } from './api'
import { holds } from './storedCards'

type Id = string | number
type Places = readonly { id: Id }[] | null

/** A day of a route or a tour, as far as its places go. */
export interface TourDayPlaces {
  scenicsInfo?: Places
  foodsInfo?: readonly { storeId: Id }[] | null
  hotelManagementEntityList?: readonly { hotelId: Id; marlixCode?: string | null }[] | null
  countryEntityList?: Places
  shoppingEntityList?: Places
  entertainmentEntityList?: Places
}

const cards = (type: number, places: Places | undefined): StoredCard[] =>
  listOf(places).map(({ id }) => ({ cardDataType: type, cardDataId: id }))

/** The days of a tour as days of the trip assistant, from a "YYYY-MM-DD" date on. */
export const tripDaysOf = (tour: readonly TourDayPlaces[], startDate: string): TripDayChange[] =>
  tour.map((day, index) => ({
    travelDate: addDays(startDate, index),
    cardList: [
      ...cards(1, day.scenicsInfo),
      ...listOf(day.foodsInfo).map(({ storeId }) => ({ cardDataType: 8, cardDataId: storeId })),
      ...listOf(day.hotelManagementEntityList).map(({ hotelId, marlixCode }) => ({
        cardDataType: marlixCode ? 7 : 0,
        cardDataId: hotelId,
      })),
      ...cards(2, day.countryEntityList),
      ...cards(4, day.shoppingEntityList),
      ...cards(3, day.entertainmentEntityList),
    ],
  }))

/** Takes a tour's days over into the trip assistant, unless an earlier try has done so and only its answer was lost. */
export async function copyTour(days: readonly TripDayChange[]): Promise<void> {
  const isCopied = async () => {
    const stored = await Promise.all(days.map(({ travelDate }) => fetchStoredDay(travelDate)))
    return days.every(({ cardList }, index) => holds(stored[index], cardList)) || undefined
  }
  await addOnce(() => createTourDays(days).then(() => true), isCopied)
  emit('refreshSchedule')
}
