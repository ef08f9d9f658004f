import type { ListedGoods } from '@/components/goods/listedGoods'
import { settings } from '@/settings'
import { $http } from '@/utils/requests/http'
import type { Page } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'
import type { PageQuery } from '@/utils/requests/usePagedList'

/** The destination's food: its dishes, by area and by kind, and the merchants that sell food. */

export interface Dish {
  id: string
  name: string
  indexImg?: string | null
  briefing?: string | null
  popularityNum?: number | null
  telephone?: string | null
}

/** What an area's cuisine is known for. */
export interface FoodProfile {
  id: string
  areaName?: string | null
  imgUrl?: string[] | null
  labels?: string[] | null
  briefing?: string | null
}

export interface DishKind {
  id: string
  name: string
}

export interface FoodMerchant {
  id: string
  name: string
  /** The ids of the vendor's goods that the merchant sells. */
  relationGoodIds?: string[] | null
}

/** `null` if the area has none. */
export const fetchProfile = (areaCode: string) =>
  $http.ask<FoodProfile>('/delicious-food-area-profile/queryAreaProfile', { areaCode })

export const fetchDishes = ({ pageNo, pageSize }: PageQuery, cityCode: string, name: string) =>
  $http.load<Page<Dish>>('/delicious-food/queryForPage', { pageNo, pageSize, cityCode, ascs: ['sort'], name })

export const fetchKinds = async () =>
  listOf(
    await $http.ask<Page<DishKind>>('/deliciousFoodType/queryForPage', {
      pageNo: 1,
      pageSize: 100,
      ascs: ['sort'],
      status: 1,
    }),
  )

export const fetchDishesOfKind = ({ pageNo, pageSize }: PageQuery, id: string) =>
  $http.load<Page<Dish>>('/deliciousFoodType/queryById', { id, pageNo, pageSize })

export const fetchMerchants = async () =>
  listOf(
    await $http.ask<Page<FoodMerchant>>(`${settings.TQV_API}/app/foodMerchant/queryForPage`, {
      status: 1,
      pageNo: 1,
      pageSize: 9999,
    }),
  )

export const fetchGoods = async ({ relationGoodIds }: FoodMerchant) =>
  listOf(
    await $http.ask<ListedGoods[]>(`${settings.TQV_API}/marlix/goods/queryForList`, { ids: listOf(relationGoodIds) }),
  )
