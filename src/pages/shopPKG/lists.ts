import type { ListedGoods } from '@/components/listedGoods'
import type { ListedProduct } from '@/components/shop/products'
import { settings } from '@/settings'
import { $http } from '@/utils/http'
import type { Page } from '@/utils/http'
import type { PageQuery } from '@/utils/usePagedList'

/** The lists of what the operator's shop sells. */

const { TQV_API } = settings

export interface Order {
  column: string
  asc: boolean
}

/** The same question has other names from list to list: each page sends those that its list knows. */
export interface ProductQuery {
  name?: string
  /** 1: only what is on sale. */
  status?: 1
  productStatus?: 1
  /** A category as stores have them, and one of the shop's own. */
  categoryId?: string
  frontCategoryId?: string
  subMchId?: string
  onlyNeedSelfProduct?: 0
  businessTypeId?: number
  /** "03": tour buses. */
  category?: string
  /** The area; nothing for all. */
  placeCode?: string | null
  orderByItems?: readonly Order[]
  descs?: string[]
}

const by = (...columns: string[]): Order[] => columns.map((column) => ({ asc: false, column }))
export const bySales = by('purchased_number', 'id')
/** What the operator recommends comes first. */
export const byRecommendation = by('recommend', 'purchased_number', 'id')

/** A product of the platform, or goods of the vendor, which are the ones with a `goodsId`. */
export type AnyProduct = ListedProduct & Pick<ListedGoods, 'goodsId'>

export const fetchProducts = ({ pageNo, pageSize }: PageQuery, query: ProductQuery) =>
  $http.load<Page<AnyProduct>>(`${TQV_API}/product/base/queryForPage`, { pageNo, pageSize, ...query })

/** What members get for their points, under one of their labels. */
export const fetchMemberGoods = ({ pageNo, pageSize }: PageQuery, merchantLabelId: string, name: string) =>
  $http.load<Page<ListedGoods>>(`${TQV_API}/product/base/queryForPageByMemberLabel`, {
    name,
    pageNo,
    pageSize,
    merchantLabelId,
  })
