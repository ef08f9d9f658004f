import type { PlatformCoupon } from '@/components/platformCoupons'
import type { ChosenProduct } from '@/components/shop/cart'
import { settings } from '@/settings'
import { $http } from '@/utils/http'
import { listOf, partsOf } from '@/utils/oddAnswers'

/** What the page of a product asks for beside the product itself. */

const service = (path: string) => `${settings.TQV_API}${path}`
const silent = { custom: { hideToast: true } }

/** Whom to call about a product: each entry a number, perhaps with a few words. */
export async function fetchCustomerPhones(id: string, mchId: string): Promise<string[]> {
  const answer = await $http.ask<{ phone?: string[] | null }>(
    service('/product/base/customerMchInfo'),
    { id, mchId },
    silent,
  )
  return partsOf(answer?.phone)
}

/** Its failures are the page's to tell. */
export const addToCart = (line: ChosenProduct & { saleSubMchId?: string | null }) =>
  $http.ask(service('/shopCard/addToShoppingCard'), line, silent)

/* ---------- the store ---------- */

/** Of the goods of a store that sell best. */
export interface StoreGoods {
  id: string
  saleMerchantId: string
  name: string
  indexCoverUrl?: string | null
  currentPrice: number
}

/** Those of a store that are on sale and sell best, and how many it has in all. */
export async function fetchStoreGoods(subMchId: string): Promise<{ list: StoreGoods[]; total: number }> {
  const answer = await $http.ask<{ list?: StoreGoods[] | null; total?: number | null }>(
    service('/product/base/queryForListBySubMchId'),
    { pageNo: 1, pageSize: 8, subMchId, status: 1, orderByItems: [{ asc: false, column: 'purchased_number' }] },
  )
  return { list: listOf(answer?.list), total: Number(answer?.total ?? 0) }
}

/* ---------- coupons ---------- */

interface CouponQuery {
  productId: string
  mchId: string
}

/** How many coupons there are for a product. */
export interface CouponCounts {
  /** To be received on its page. */
  availableInDetailCount?: number | null
  /** Only for a code. */
  notAvailableInDetailCount?: number | null
  /** The visitor's own, not used yet. */
  unUsedCouponCount?: number | null
}

export const fetchCouponCounts = (product: CouponQuery) =>
  $http.load<CouponCounts>(
    service('/product/couponActivity/queryCouponActivityByProductIdInDetailCountAll'),
    product,
    silent,
  )

/** Those that can be received on the product's page. */
export async function fetchReceivableCoupons(product: CouponQuery): Promise<PlatformCoupon[]> {
  const address = service('/product/couponActivity/queryCouponActivityByProductIdInDetail')
  return listOf(await $http.ask<PlatformCoupon[]>(address, product)).map((coupon) => ({ ...coupon, status: '0' }))
}
