import { placeServices } from '@/utils/places/placeServices'
import { textOf } from '@/utils/requests/oddAnswers'
import type { DayIds, DayPlaces, TourPlace } from './records'

/** The six kinds of places of a day. Each has its own lists in the day, and its own ids. */

export interface TourKind {
  label: string
  list: keyof DayPlaces
  ids: keyof DayIds
  id: 'id' | 'storeId' | 'hotelId'
  page: string
  /** The most places of this kind on a day. */
  max?: number
}

const MAX = 3

export const tourKinds = {
  scenic: { ...placeServices.scenic, list: 'scenicsInfo', ids: 'scenicIds', max: MAX },
  food: { ...placeServices.food, list: 'foodsInfo', ids: 'foodIds', max: MAX },
  hotel: { ...placeServices.hotel, list: 'hotelManagementEntityList', ids: 'hotelIds', max: MAX },
  country: { ...placeServices.country, list: 'countryEntityList', ids: 'countryIds' },
  shopping: { ...placeServices.shopping, list: 'shoppingEntityList', ids: 'shoppingIds' },
  entertainment: { ...placeServices.entertainment, list: 'entertainmentEntityList', ids: 'entertainmentIds' },
} as const satisfies Record<string, TourKind>

export type KindKey = keyof typeof tourKinds

/** In the order in which a day shows them. */
export const kindKeys = Object.keys(tourKinds) as KindKey[]

export const kindOf = (key: KindKey): TourKind => tourKinds[key]

export const placeId = (key: KindKey, place: TourPlace): string => textOf(place[tourKinds[key].id])

export const placeName = ({ name, storeName, hotelName, countryName }: TourPlace): string =>
  textOf(name) || textOf(storeName) || textOf(hotelName) || textOf(countryName)
