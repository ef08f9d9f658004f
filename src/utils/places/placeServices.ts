import { $fmtMxScenic } from '../globalMethods/scenic'
import type { MxScenic } from '../globalMethods/scenic'
import { listOf } from '../requests/oddAnswers'
import type { ListResponse } from '../requests/oddAnswers'

const shopFields = { name: 'name', opens: 'businessTime', cover: 'coverPath', pictures: 'detailPath' } as const

/**
 * The kinds of places at the destination. Each kind has a service of its own. How to search a service by name differs
 * from page to page, and is defined there.
 */
export const placeServices = {
  hotel: {
    label: '酒店',
    /** The service's name for the id. */
    id: 'hotelId',
    path: '/hotel/pageList',
    detail: '/hotel/queryForDetail',
    page: '/pages/indexPKG/hotelDetail/main',
    /** The fields of the records in the service's list. */
    fields: { name: 'hotelName', tag: 'hotelStarName', cover: 'coverPath', pictures: 'detailPath' },
  },
  scenic: {
    label: '景区',
    id: 'id',
    path: '/scenic/queryForPage',
    detail: '/scenic/queryForDetail',
    page: '/pages/scenic/main',
    fields: { name: 'name', address: 'detailArea', opens: 'openStartTime', closes: 'openEndTime', cover: 'coverUrl' },
  },
  food: {
    label: '餐饮',
    id: 'storeId',
    path: '/foodmap/pageList',
    detail: '/foodmap/queryForDetail',
    page: '/pages/indexPKG/foodsDetail/main',
    fields: { ...shopFields, name: 'storeName' },
  },
  country: {
    label: '农家乐',
    id: 'id',
    path: '/country/queryForPage',
    detail: '/country/queryForDetail',
    page: '/pages/playToolsPKG/xcyDetail/main',
    fields: { name: 'countryName', summary: 'description', address: 'countryPlacePlus', cover: 'avatar' },
  },
  entertainment: {
    label: '娱乐场所',
    id: 'id',
    path: '/entertainment/pageList',
    detail: '/entertainment/queryForDetail',
    page: '/pages/indexPKG/recreationDetail/main',
    fields: shopFields,
  },
  shopping: {
    label: '购物场所',
    id: 'id',
    path: '/shopping/pageList',
    detail: '/shopping/queryForDetail',
    page: '/pages/indexPKG/shopingDetail/main',
    fields: shopFields,
  },
  traffic: {
    label: '交通出行',
    id: 'id',
    path: '/traffic/queryAppPage',
    detail: '/traffic/queryForDetail',
    page: '/pages/indexPKG/tripDetail/main',
    fields: {
      name: 'name',
      opens: 'businessStartTime',
      closes: 'businessEndTime',
      cover: 'indexImage',
      pictures: 'image',
    },
  },
  travelAgency: {
    label: '旅行社',
    id: 'id',
    path: '/travelAgency/queryAppPage',
    detail: '/travelAgency/queryForDetail',
    page: '/pages/indexPKG/travelDetail/main',
    fields: { name: 'name', opens: 'startTime', closes: 'endTime', cover: 'indexImg' },
  },
} as const

export type PlaceService = keyof typeof placeServices

/** A place as the lists of the services contain it. Each service has only some of the fields. */
export interface PlaceRecord extends Omit<MxScenic, 'latitude' | 'longitude' | 'distance'> {
  id?: string | number
  storeId?: string | number
  hotelName?: string | null
  storeName?: string | null
  countryName?: string | null
  /** The kind of a traffic service. */
  type?: string | null
  typeName?: string | null
  hotelStarName?: string | null
  storeTypeDesc?: string | null
  areaName?: string | null
  address?: string | null
  countryPlacePlus?: string | null
  latitude?: number | string | null
  longitude?: number | string | null
  /** Metres from the visitor. */
  distance?: number | string | null
  businessTime?: string | null
  businessStartTime?: string | null
  businessEndTime?: string | null
  startTime?: string | null
  endTime?: string | null
  coverPath?: string | null
  indexImg?: string | null
  indexImage?: string | null
  avatar?: string | null
  hotelPicUrl?: string | null
  detailPath?: string[] | null
  image?: string[] | null
  /** In yuan, for one person. */
  cost?: number | string | null
  /** The vendor's codes for a hotel. */
  code?: string
  hotelGroupCode?: string
  /** Some records contain the texts and pictures for their card. */
  title?: string | null
  subTitle?: string | null
  tag?: string | null
  imgsUrl?: string[] | null
  showLocation?: boolean | null
}

/**
 * The names of a service's fields. If there is no `closes`, the field for `opens` has the whole opening hours, such as
 * "09:00-21:00".
 */
export interface PlaceFields extends Partial<Record<Fact, keyof PlaceRecord>> {
  name: 'name' | 'hotelName' | 'storeName' | 'countryName'
}
type Fact = 'tag' | 'summary' | 'address' | 'opens' | 'closes' | 'cover' | 'pictures'

/** Returns the records of a list. If the vendor has data about a scenic area, it replaces the back end's. */
export const readPlaces = <T extends PlaceRecord>(response: ListResponse<T>): T[] =>
  listOf(response).map((record) => $fmtMxScenic(record as MxScenic) as T)

/** Reads these fields of a record. The values may be malformed. */
export const readFacts = (fields: PlaceFields, record: PlaceRecord) =>
  Object.fromEntries(
    Object.entries(fields).map(([fact, field]) => [fact, record[field as keyof PlaceRecord]]),
  ) as Partial<Record<keyof PlaceFields, unknown>>
