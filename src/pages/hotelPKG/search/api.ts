import type { Point } from '@/kit/location'
import { settings } from '@/settings'
import type { HotelCity, HotelKeyword } from '@/store'
import { config, mxGet, mxPost } from '@/utils/marlix/client'
import type { FoundHotel, FoundHotels } from '@/utils/marlix/hotels'
import { $http } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'

/** Requests of the pages on which visitors search for a hotel. */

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
