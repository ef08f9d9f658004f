import { partsOf, textOf } from '@/utils/oddAnswers'
import type { DayIds, DayPlaces, TourPlace } from './records'

/** The six kinds of places of a day. Each has its own lists in the day, and ids of its own. */

export interface TourKind {
  label: string
  list: keyof DayPlaces
  ids: keyof DayIds
  id: 'id' | 'storeId' | 'hotelId'
  page: string
  /** The most that a day may hold. */
  max?: number
}

const MAX = 3

export const tourKinds = {
  scenic: {
    ...{ label: '景区', list: 'scenicsInfo', ids: 'scenicIds', id: 'id', max: MAX },
    page: '/pages/scenic/main',
  },
  food: {
    ...{ label: '餐饮', list: 'foodsInfo', ids: 'foodIds', id: 'storeId', max: MAX },
    page: '/pages/indexPKG/foodsDetail/main',
  },
  hotel: {
    ...{ label: '酒店', list: 'hotelManagementEntityList', ids: 'hotelIds', id: 'hotelId', max: MAX },
    page: '/pages/indexPKG/hotelDetail/main',
  },
  country: {
    ...{ label: '农家乐', list: 'countryEntityList', ids: 'countryIds', id: 'id' },
    page: '/pages/playToolsPKG/xcyDetail/main',
  },
  shopping: {
    ...{ label: '购物场所', list: 'shoppingEntityList', ids: 'shoppingIds', id: 'id' },
    page: '/pages/indexPKG/shopingDetail/main',
  },
  entertainment: {
    ...{ label: '娱乐场所', list: 'entertainmentEntityList', ids: 'entertainmentIds', id: 'id' },
    page: '/pages/indexPKG/recreationDetail/main',
  },
} as const satisfies Record<string, TourKind>

export type KindKey = keyof typeof tourKinds

/** In the order in which a day shows them. */
export const kindKeys = Object.keys(tourKinds) as KindKey[]

export const kindOf = (key: KindKey): TourKind => tourKinds[key]

export const placeId = (key: KindKey, place: TourPlace): string => textOf(place[tourKinds[key].id])

export const placeName = ({ name, storeName, hotelName, countryName }: TourPlace): string =>
  textOf(name) || textOf(storeName) || textOf(hotelName) || textOf(countryName)

export const placePicture = (place: TourPlace): string | undefined =>
  [
    ...[place.coverUrl, place.homeImage, place.indexImg, place.avatar, place.coverPath, place.hotelPicUrl].map(textOf),
    ...[place.detailPath, place.imageList, place.pictureList].flatMap((pictures) => partsOf(pictures)),
  ].find(Boolean)
