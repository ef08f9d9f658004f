import type { ListedProduct } from '@/components/shop/products'
import { settings } from '@/settings'
import { $http } from '@/utils/requests/http'
import type { Page } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'
import type { PageQuery } from '@/utils/requests/usePagedList'
import { bySales, fetchProducts } from '../lists'

const { TQV_API } = settings

/** A product that is often searched for. */
export interface HotProduct extends Pick<ListedProduct, 'id' | 'name' | 'saleMerchantId' | 'productCoverUrl'> {
  score?: number | null
}

export const fetchHotProducts = async (): Promise<HotProduct[]> =>
  listOf(await $http.ask<HotProduct[]>(`${TQV_API}/product/base/queryHotSearch`, {}))

/** A store that was found, with some of its products. */
export interface FoundStore {
  subMchId: string
  subMchName: string
  logo?: string | null
  productInfos?: { indexImg?: string | null; name: string }[] | null
}

export const searchStores = ({ pageNo, pageSize }: PageQuery, name: string) =>
  $http.load<Page<FoundStore>>(`${TQV_API}/product/base/queryForSubMerchant`, { name, pageNo, pageSize })

export const searchGoods = (page: PageQuery, name: string) =>
  fetchProducts(page, { name, status: 1, orderByItems: bySales })

export const searchStudyTours = ({ pageNo, pageSize }: PageQuery, name: string) =>
  $http.load<Page<ListedProduct>>(`${TQV_API}/product/education/queryForPage`, {
    name,
    pageNo,
    pageSize,
    status: 1,
    orderByItems: bySales,
  })
