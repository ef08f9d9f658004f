import { settings } from '@/settings'
import { $http } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'
import type { Order } from './lists'

/** A category of a store's products. */
export interface StoreCategory {
  id: string
  categoryName: string
  children?: StoreCategory[] | null
}

/** All categories of a store, or those below one of them. */
export const fetchStoreCategories = async (subMchId: string, parentId?: string): Promise<StoreCategory[]> =>
  listOf(await $http.ask<StoreCategory[]>(`${settings.TQV_API}/product/category/queryForList`, { subMchId, parentId }))

/** The category and the sort order of a store's products. */
export interface StoreChoice {
  /** Empty for all. */
  categoryId: string
  order: Order
}
export const firstChoice: StoreChoice = { categoryId: '', order: { asc: false, column: 'purchased_number' } }
