import { settings } from '@/settings'
import { $fmtMxScenic } from '@/utils/globalMethods/scenic'
import { $http } from '@/utils/requests/http'
import type { Page } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'
import type {
  ListedHotel,
  RecommendedActivity,
  RecommendedCulture,
  RecommendedGoods,
  RecommendedRestaurant,
  RecommendedScenic,
} from '../records'

type Ids = readonly string[]

/** Content without a picture isn't ready to be shown. */
export async function fetchScenicAreas(ids: Ids): Promise<RecommendedScenic[]> {
  const areas = await $http.load<RecommendedScenic[]>('/scenic/queryForList', { ids, orderById: 1 })
  return listOf(areas)
    .map($fmtMxScenic)
    .filter(({ coverUrl }) => coverUrl)
}

export async function fetchHotels(ids: Ids): Promise<ListedHotel[]> {
  const question = { pageNo: 1, pageSize: 99999, isMarlixHotel: true, hotelIds: ids }
  const hotels = await $http.load<Page<ListedHotel>>('/hotel/pageList', question)
  return listOf(hotels).filter(({ coverPath }) => coverPath)
}

export async function fetchRestaurants(ids: Ids): Promise<RecommendedRestaurant[]> {
  const found = await $http.load<RecommendedRestaurant[]>('/foodmap/queryForList', { ids, orderById: 1 })
  return listOf(found).filter(({ coverPath, detailPath }) => coverPath || detailPath?.length)
}

export const fetchActivities = (ids: Ids) =>
  $http.load<RecommendedActivity[]>('/activity/queryForList', { ids }).then(listOf<RecommendedActivity>)

export const fetchGoods = (ids: Ids) =>
  $http
    .load<RecommendedGoods[]>(`${settings.TQV_API}/marlix/goods/queryForList`, { ids })
    .then(listOf<RecommendedGoods>)

export const fetchCulture = (ids: Ids) =>
  $http.load<RecommendedCulture[]>('/culture-content/queryForList', { ids }).then(listOf<RecommendedCulture>)
