import type { Point } from '@/kit/location'
import { settings } from '@/settings'
import type { HotelCity, HotelKeyword } from '@/store'
import { config, mxGet, mxPost } from '@/utils/marlix/client'
import { $http } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'

/** Requests of the pages on which visitors search for a hotel. Money is in yuan. */

/** A hotel, as returned by the vendor's search. */
export interface FoundHotel {
  id: string
  /** The vendor's codes of the hotel and its group. */
  code: string
  hotelGroupCode: string
  descript: string
  extraLogo?: string | null
  /** Up to 5. */
  score?: number | string | null
  /** The level and its grade, joined by "/". */
  starLevel?: string | null
  /** "T": takes no bookings at present. */
  suspendBooking?: 'T' | 'F' | null
  /** HTML. */
  liveReason?: string | null
  address?: string | null
  mxHotelThemes?: { descript: string }[] | null
  /** The lowest price for the stay; -1: full. */
  priceMin?: number | null
}

export interface FoundHotels {
  resultInfos?: FoundHotel[] | null
  totalRows?: number | null
}

export interface HotelQuery {
  /** "YYYY-MM-DD". If missing, the vendor takes tonight. */
  fromDate?: string
  toDate?: string
  /** The vendor's code; empty for the whole country. */
  city?: string
  keyWord?: string
  firstResult?: number
  pageSize?: number
  cardLevel?: string
  cardType?: string
  orderEvaluate?: 'desc'
  orderPrice?: 'asc' | 'desc'
  orderDistance?: 'asc'
  /** Ids joined by ",". */
  starLevel?: string
  brand?: string
  priceStart?: number | null
  priceEnd?: number | null
  clientLatitude?: number
  clientLongitude?: number
  /** In metres, from this position. */
  radius?: number | ''
}

/** Finds the hotels that have rooms on sale, with their prices. */
export const findHotels = (query: HotelQuery): Promise<FoundHotels | null> =>
  mxPost('/api/hotel/findHotelByCondition', {
    ota: 'wechat',
    otaChannel: 'wechat',
    hotelWithProductOnly: true,
    hasPriceMin: true,
    ...query,
  })

/** Finds hotels by a name, whether they have rooms or not. */
export async function findHotelsByName(keyWord: string, fromDate = '', toDate = ''): Promise<FoundHotel[]> {
  const response = await mxPost<FoundHotels | null>('/api/hotel/findHotelByCondition.json', {
    fromDate,
    toDate,
    otaChannel: 'wechat',
    keyWord,
  })
  return listOf(response?.resultInfos)
}

/* ---------- cities ---------- */

/** The cities that have hotels, by their first letters. */
export const fetchHotelCities = async (): Promise<Record<string, HotelCity[]>> =>
  (await mxGet<Record<string, HotelCity[]> | null>('/api/area/info.json', {
    hotelGroupCode: config.hotelGroupCode,
    onlySelf: 'T',
    sortType: 'asc',
  })) ?? {}

/** The administrative area of a position. */
export interface AreaHere {
  areaName: string
  /** Twelve digits. */
  areaCode: string
}

export const fetchAreaHere = ({ latitude, longitude }: Partial<Point>): Promise<AreaHere | null | undefined> =>
  $http.ask(`${settings.HOTEL_API}/amap/currentLocation`, { latitude, longitude })

/** A part of a city, as the vendor divides it. */
export interface CityPart {
  code: string
  descript: string
}

/** Loads the parts of a city, or those of one part, if `parentCode` is its code. */
export const fetchCityParts = async (city = '', parentCode = ''): Promise<CityPart[]> =>
  listOf(await mxGet<CityPart[]>('/api/hotel/selectCodeAndDescript.json', { city, type: '4', parentCode }))

/* ---------- keywords ---------- */

/** A group of keywords that the hotel search suggests. */
export interface KeywordGroup {
  /** "hotkey", "theme", "brand", "business", "scenic", "transportation" or "area". */
  dataType: string
  text: string
  /** The title of the page with all keywords of the group. */
  groupName: string
  items?: HotelKeyword[] | null
}

export const fetchKeywordGroups = async (areaCode?: string): Promise<KeywordGroup[]> =>
  listOf(await $http.ask<KeywordGroup[]>(`${settings.HOTEL_API}/hotel-search/kwDataList`, { areaCode }))
