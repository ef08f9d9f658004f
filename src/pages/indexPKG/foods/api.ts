import { useStore } from '@/store'
import { fetchNearby } from '@/utils/places/fetchNearby'
import type { PageQuery } from '@/utils/requests/usePagedList'

/** A restaurant in the operator's lists. */
export interface ListedRestaurant {
  storeId: string
  storeName: string
  /** The kind of cuisine. */
  typeName?: string | null
  coverPath?: string | null
  detailPath?: string[] | null
  /** Metres. */
  distance?: number | null
  areaName?: string | null
  address?: string | null
  businessTime?: string | null
}

/** The visitor's last known position, in the back end's format: empty strings if it is unknown. */
function visitorPosition() {
  const { latitude = '', longitude = '' } = useStore().cLocation
  return { latitude, longitude }
}

/** Restaurants of the current city. */
export function fetchRestaurants(page: Pick<PageQuery, 'pageNo' | 'pageSize'>, query: object) {
  const { latitude, longitude, areaCode } = useStore().city
  const here = visitorPosition()
  return fetchNearby<ListedRestaurant>('/foodmap/pageList', {
    status: 1,
    pageNo: page.pageNo,
    pageSize: page.pageSize,
    latitude,
    longitude,
    areaCode,
    currentLatitude: here.latitude,
    currentLongitude: here.longitude,
    ...query,
  })
}

/** Loads the restaurants with these ids, in the back end's order or the nearest first. */
export function fetchServing({ pageNo, pageSize }: PageQuery, storeIds: string[], nearest: boolean) {
  const here = visitorPosition()
  return fetchNearby<ListedRestaurant>('/foodmap/pageList', {
    pageNo,
    pageSize,
    storeIds,
    ascs: nearest ? ['distance'] : null,
    currentLatitude: here.latitude,
    currentLongitude: here.longitude,
    ...here,
  })
}
