import type { ListedGoods } from '@/components/goods/listedGoods'
import type { ListedProduct } from '@/components/shop/products'
import { settings } from '@/settings'
import { $http } from '@/utils/requests/http'
import type { Page } from '@/utils/requests/http'
import type { PageQuery } from '@/utils/requests/usePagedList'

/** The lists of products in the operator's shop. */

const { TQV_API } = settings

export interface Order {
  column: string
  asc: boolean
}

/** The filters of the lists. The same filter may have different names: each page sends those that its list accepts. */
export interface ProductQuery {
  name?: string
  /** 1: only products on sale. */
  status?: 1
  productStatus?: 1
  /** A category of a store, and one of the shop itself. */
  categoryId?: string
  frontCategoryId?: string
  subMchId?: string
  onlyNeedSelfProduct?: 0
  businessTypeId?: number
  /** "03": tour buses. */
  category?: string
  /** The area. Empty for all. */
  placeCode?: string | null
  orderByItems?: readonly Order[]
  descs?: string[]
}

const by = (...columns: string[]): Order[] => columns.map((column) => ({ asc: false, column }))
export const bySales = by('purchased_number', 'id')
/** Recommended products come first. */
export const byRecommendation = by('recommend', 'purchased_number', 'id')

/** A product of the platform, or goods of the vendor. Only the vendor's have a `goodsId`. */
export type AnyProduct = ListedProduct & Pick<ListedGoods, 'goodsId'>

export const fetchProducts = ({ pageNo, pageSize }: PageQuery, query: ProductQuery) =>
  $http.load<Page<AnyProduct>>(`${TQV_API}/product/base/queryForPage`, { pageNo, pageSize, ...query })

/** Loads the goods that members can get for their points, for one label. */
export const fetchMemberGoods = ({ pageNo, pageSize }: PageQuery, merchantLabelId: string, name: string) =>
  $http.load<Page<ListedGoods>>(`${TQV_API}/product/base/queryForPageByMemberLabel`, {
    name,
    pageNo,
    pageSize,
    merchantLabelId,
  })
