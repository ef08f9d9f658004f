import type { Strategy } from '@/components/cards/strategies'
import { settings } from '@/settings'
import { useStore } from '@/store'
import { todayAndTomorrow } from '@/utils/filters'
import { $http } from '@/utils/requests/http'
import type { Page } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'

/** Recommendations around the visitor, for the page of an order. */

export interface FoodStore {
  storeId: string
  storeName?: string | null
  coverPath?: string | null
  detailPath?: string[] | null
  /** In metres. */
  distance?: number | null
  areaName?: string | null
  address?: string | null
}

export interface NearbyHotel {
  code: string
  hotelGroupCode?: string
  hotelPicUrl?: string | null
  hotelName?: string | null
  hotelTypeName?: string | null
  hotelStar?: number | string | null
  /** The stars were given by the state, not by the operator. */
  isOfficialRating?: boolean | number | null
  /** In metres. */
  distance?: number | null
  businessName?: string | null
  address?: string | null
  hotelGroupName?: string | null
  /** In fen. */
  price?: number | null
}

/** Empty if the phone can't be located, or if the visitor doesn't allow it. */
export interface Position {
  currentLatitude?: number
  currentLongitude?: number
}

const FIRST = { pageNo: 1, pageSize: 50 }
/** 1: the visitor is inside a scenic area. */
const boundaryStatus = () => (useStore().inScenic ? 1 : 0)

export const fetchFoodStores = async (position: Position): Promise<FoodStore[]> =>
  listOf(
    await $http.ask<Page<FoodStore>>('/foodmap/pageList', {
      ...position,
      ...FIRST,
      boundaryStatus: boundaryStatus(),
      status: 1,
    }),
  )

export const fetchStrategies = async (): Promise<Strategy[]> =>
  listOf(await $http.ask<Page<Strategy>>('/strategy/queryForPage', { ...FIRST, status: 1 }))

/** Loads hotels with their prices for tonight, the nearest first. */
export const fetchNearbyHotels = async (position: Position): Promise<NearbyHotel[]> =>
  listOf(
    await $http.ask<Page<NearbyHotel>>(`${settings.HOTEL_API}/hotelinfo/queryForPageCurrent`, {
      ...position,
      ...FIRST,
      beginDate: todayAndTomorrow(),
      endDate: todayAndTomorrow('tomorrow'),
      boundaryStatus: boundaryStatus(),
      distance: '50000',
      sortType: 5,
    }),
  )
