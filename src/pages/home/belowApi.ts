import type { Strategy } from '@/components/cards/strategies'
import type { City, MxUserInfo } from '@/store'
import { filterNulls, todayAndTomorrow } from '@/utils/filters'
import { $fmtMxScenic } from '@/utils/globalMethods/scenic'
import { findHotels } from '@/utils/marlix/hotels'
import { fetchNearby } from '@/utils/places/fetchNearby'
import { $http } from '@/utils/requests/http'
import type { Page } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'
import type { MustHotel, ScenicSpot } from './api'

/** Requests that only the sections below the first screen send. */

/* ---------- hotel prices ---------- */

export interface PricedHotel extends MustHotel {
  code: string
  /** The lowest price in yuan for a night from today; -1: full. Empty if the vendor gives none. */
  priceMin?: number | null
}

/** Loads tonight's price of each hotel from the vendor. Hotels that are missing in the response are full. */
export async function fetchHotelPrices(
  hotels: readonly MustHotel[],
  { cardLevel, cardType }: Partial<MxUserInfo>,
): Promise<PricedHotel[]> {
  const response = await findHotels({
    fromDate: todayAndTomorrow(),
    toDate: todayAndTomorrow('tomorrow'),
    hotelCodes: hotels.map(({ hotelCode }) => hotelCode).join(','),
    pageSize: hotels.length,
    ...filterNulls({ cardLevel, cardType }),
  })
  // Otherwise all hotels would look full.
  if (!response) throw new Error('The vendor has returned no hotels')
  return hotels.map((hotel) => {
    const priced = listOf(response.resultInfos).find(({ code }) => String(code) === String(hotel.hotelCode))
    return { ...hotel, code: hotel.hotelCode, priceMin: priced ? priced.priceMin : -1 }
  })
}

/* ---------- things to do nearby ---------- */

export interface FoodPlace {
  storeId: string
  storeName: string
  /** Metres. */
  distance?: number
  areaName?: string
  address?: string
  businessTime?: string
  coverPath?: string
  detailPath?: string[]
}

export interface PageNumbers {
  pageNo: number
  pageSize: number
}

interface Nearby extends PageNumbers {
  city: Partial<City>
  latitude?: number
  longitude?: number
}

const around = ({ latitude, longitude }: Nearby) => ({
  latitude,
  longitude,
  currentLatitude: latitude,
  currentLongitude: longitude,
})

export async function fetchNearbySpots(query: Nearby): Promise<Page<ScenicSpot>> {
  const { pageNo, pageSize, city } = query
  const page = await fetchNearby<ScenicSpot>('/scenic/queryForDistancePage', {
    pageNo,
    pageSize,
    status: 1,
    ...around(query),
    areaId: city.areaCode,
    isNearbyOrder: 1,
  })
  return { ...page, records: listOf(page).map($fmtMxScenic) }
}

export const fetchNearbyFood = (query: Nearby) =>
  fetchNearby<FoodPlace>('/foodmap/pageList', {
    pageNo: query.pageNo,
    pageSize: query.pageSize,
    status: 1,
    ...around(query),
    areaCode: query.city.areaCode,
    boundaryStatus: 1,
    marlixFirst: false,
  })

/** The most liked first. */
export const fetchStrategies = ({ pageNo, pageSize, city }: Nearby) =>
  $http.load<Page<Strategy>>('/strategy/queryForPage', {
    pageNo,
    pageSize,
    status: 1,
    placeId: city.areaCode,
    orderBy: 'a.thumbs_up_num desc',
  })
