import { settings } from '@/settings'
import { $http } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'

/** A category of the operator's shop, of the first or the second level. */
export interface ShopCategory {
  id: string
  title: string
  logo?: string | null
  /** The page that opens for this category instead of the usual one. */
  path?: string | null
  /** A short word beside the title, such as "新". */
  hot?: string | null
  children?: ShopCategory[] | null
}

export const fetchCategories = async (): Promise<ShopCategory[]> =>
  listOf(await $http.ask<ShopCategory[]>(`${settings.TQV_API}/product/front-category/queryFrontCategoryTree`))
