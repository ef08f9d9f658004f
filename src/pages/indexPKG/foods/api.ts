import type { PhoneLocation } from '@/store'
import { useStore } from '@/store'
import { $http } from '@/utils/http'
import type { Page } from '@/utils/http'
import type { PageQuery } from '@/utils/usePagedList'

/** A restaurant in the operator's lists. */
export interface ListedRestaurant {
  storeId: string
  storeName: string
  /** What kind of kitchen it has. */
  typeName?: string | null
  coverPath?: string | null
  detailPath?: string[] | null
  /** Metres. */
  distance?: number | null
  areaName?: string | null
  address?: string | null
  businessTime?: string | null
}

export type Where = Partial<Pick<PhoneLocation, 'latitude' | 'longitude'>>

/** A position as the back end takes it: empty texts where there is none. */
const asVisitor = ({ latitude, longitude }: Where) => ({
  currentLatitude: latitude ?? '',
  currentLongitude: longitude ?? '',
})

/** Restaurants of the current city. */
export function fetchRestaurants(page: Pick<PageQuery, 'pageNo' | 'pageSize'>, where: Where, query: object) {
  const { latitude, longitude, areaCode } = useStore().city
  return $http.load<Page<ListedRestaurant>>('/foodmap/pageList', {
    ...{ status: 1, pageNo: page.pageNo, pageSize: page.pageSize, latitude, longitude, areaCode },
    ...asVisitor(where),
    ...query,
  })
}

/** The restaurants with these ids, in the back end's order or the nearest first. */
export const fetchServing = ({ pageNo, pageSize }: PageQuery, where: Where, storeIds: string[], nearest: boolean) =>
  $http.load<Page<ListedRestaurant>>('/foodmap/pageList', {
    ...{ pageNo, pageSize, storeIds, ascs: nearest ? ['distance'] : null },
    ...asVisitor(where),
    ...{ latitude: where.latitude ?? '', longitude: where.longitude ?? '' },
  })
