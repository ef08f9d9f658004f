import type { ListedGoods } from '@/components/goods/listedGoods'
import { settings } from '@/settings'
import { $http } from '@/utils/requests/http'
import type { Page } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'
import type { PageQuery } from '@/utils/requests/usePagedList'

/** The labels under which the operator lays out what it sells, in the shop of an area and of a scenic area. */

const { TQV_API } = settings

export interface ShopLabel {
  id: string
  name: string
}

/** The area or scenic area that the shop belongs to. */
export type ShopOwner = { areaCode?: string } | { scenicId: string }

const isScenic = (owner: ShopOwner) => 'scenicId' in owner

/** `labelType`: 1 for an area's shop, 2 for a scenic area's, 3 for what members get for their points. */
const fetchLabels = async (labelType: number, query: object): Promise<ShopLabel[]> =>
  listOf(await $http.ask<ShopLabel[]>(`${TQV_API}/merchant/merchant-label-area/queryForList`, { labelType, ...query }))

export const fetchShopLabels = (owner: ShopOwner) => fetchLabels(isScenic(owner) ? 2 : 1, owner)

/** Loads the labels of what members can get for their points. */
export const fetchMemberLabels = () => fetchLabels(3, { status: 1 })

export interface GoodsOrder {
  by: 'sales' | 'price'
  ascending: boolean
}

/** In descending order, goods that are equal are sorted by id, so that none changes places between two pages. */
function orderOf({ by, ascending }: GoodsOrder) {
  const column = by === 'sales' ? 'a.purchased_number' : 'a.current_price'
  return ascending ? { ascs: [column] } : { descs: [column, 'a.id'] }
}

export const fetchLabelGoods = (
  { pageNo, pageSize }: PageQuery,
  owner: ShopOwner,
  merchantLabelId: string,
  order: GoodsOrder,
) =>
  $http.load<Page<ListedGoods>>(
    `${TQV_API}/product/base/${isScenic(owner) ? 'queryForPageByScenicLabel' : 'queryForPageByAreaLabel'}`,
    { pageNo, pageSize, ...owner, merchantLabelId, ...orderOf(order) },
  )
