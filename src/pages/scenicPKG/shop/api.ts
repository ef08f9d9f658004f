import { settings } from '@/settings'
import { $http } from '@/utils/http'
import type { Page } from '@/utils/http'
import { listOf } from '@/utils/oddAnswers'
import type { PageQuery } from '@/utils/usePagedList'
import type { ScenicBanner, Souvenir } from '../detail/api'

const { TQV_API } = settings

/** What the shop of a scenic area is divided into. */
export interface ShopLabel {
  id: string
  name: string
}

export const fetchShopBanners = async (scenicId: string, place: 'big' | 'small'): Promise<ScenicBanner[]> => {
  const positionType = place === 'big' ? '041' : '051'
  return listOf(await $http.ask<Page<ScenicBanner>>('/banner/queryForPage', { scenicId, positionType, pageSize: 9 }))
}

export const fetchShopLabels = async (scenicId: string): Promise<ShopLabel[]> => {
  const path = `${TQV_API}/merchant/merchant-label-area/queryForList`
  return listOf(await $http.ask<ShopLabel[]>(path, { scenicId, labelType: 2 }))
}

export interface GoodsOrder {
  by: 'sales' | 'price'
  ascending: boolean
}

/** Equal ones must not change places between two pages. */
function orderOf({ by, ascending }: GoodsOrder) {
  const column = by === 'sales' ? 'a.purchased_number' : 'a.current_price'
  return ascending ? { ascs: [column] } : { descs: [column, 'a.id'] }
}

export const fetchShopGoods = (
  { pageNo, pageSize }: PageQuery,
  query: { scenicId: string; merchantLabelId: string },
  order: GoodsOrder,
) =>
  $http.load<Page<Souvenir>>(`${TQV_API}/product/base/queryForPageByScenicLabel`, {
    ...{ pageNo, pageSize },
    ...query,
    ...orderOf(order),
  })
