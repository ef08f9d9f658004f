import { $http } from '@/utils/requests/http'
import type { Page } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'

/** A search result. */
export interface FoundContent {
  name: string
  /** The kind of content. */
  src_type: string
  srcId?: string
  id?: string
  /** Of scenic areas: "02" is a venue. */
  subType?: string
  /** Of areas: 2 is a district or county. */
  level?: number
  city_name?: string
}

export interface PopularSearch {
  name: string
  type: string
  srcId?: string
  id?: string
  subType?: string
}

const searchedKinds = [
  'scenic',
  'hotel',
  'product',
  'merchant',
  'strategy',
  'hotel_text',
  'trip',
  'travel_agency',
  'food',
  'entertainment',
  'shopping',
  'marlix_hotel',
  'marlix_ticket',
  'marlix_goods',
]

export const searchAll = (key: string) =>
  $http.load<FoundContent[]>('/search/searchAll', { key, srcTypeList: searchedKinds }).then(listOf<FoundContent>)

export const fetchPopularSearches = (areaCode?: string) =>
  $http
    .load<Page<PopularSearch>>('/popular-search/queryForPage', { areaCode, pageSize: 20 })
    .then(listOf<PopularSearch>)
