import { couponStates } from '@/components/coupons/platformCoupons'
import type { PlatformCoupon } from '@/components/coupons/platformCoupons'
import type { ChosenProduct } from '@/components/shop/cart'
import { emit } from '@/kit/events'
import { settings } from '@/settings'
import { $http } from '@/utils/requests/http'
import { listOf, partsOf } from '@/utils/requests/oddAnswers'

/** The requests of a product's page, except the one for the product itself. */

const service = (path: string) => `${settings.TQV_API}${path}`
const silent = { custom: { hideToast: true } }

/** Loads the phone numbers for questions about a product. An entry may have a few words beside the number. */
export async function fetchCustomerPhones(id: string, mchId: string): Promise<string[]> {
  const response = await $http.ask<{ phone?: string[] | null }>(
    service('/product/base/customerMchInfo'),
    { id, mchId },
    silent,
  )
  return partsOf(response?.phone)
}

/** Adds a product to the cart, which then reloads if it is open. The page itself reports a failure. */
export const addToCart = (line: ChosenProduct & { saleSubMchId?: string | null }) =>
  $http.ask(service('/shopCard/addToShoppingCard'), line, silent).finally(() => emit('addedToCart'))

/* ---------- the store ---------- */

/** A best-selling product of a store. */
export interface StoreGoods {
  id: string
  saleMerchantId: string
  name: string
  indexCoverUrl?: string | null
  currentPrice: number
}

/** Loads the best-selling products that a store has on sale, and how many it has in total. */
export async function fetchStoreGoods(subMchId: string): Promise<{ list: StoreGoods[]; total: number }> {
  const response = await $http.ask<{ list?: StoreGoods[] | null; total?: number | null }>(
    service('/product/base/queryForListBySubMchId'),
    { pageNo: 1, pageSize: 8, subMchId, status: 1, orderByItems: [{ asc: false, column: 'purchased_number' }] },
  )
  return { list: listOf(response?.list), total: Number(response?.total ?? 0) }
}

/* ---------- coupons ---------- */

interface CouponQuery {
  productId: string
  mchId: string
}

/** How many coupons there are for a product. */
export interface CouponCounts {
  /** Available on the product's page. */
  availableInDetailCount?: number | null
  /** Only available for a code. */
  notAvailableInDetailCount?: number | null
  /** The visitor's own coupons that aren't used yet. */
  unUsedCouponCount?: number | null
}

export const fetchCouponCounts = (product: CouponQuery) =>
  $http.load<CouponCounts>(
    service('/product/couponActivity/queryCouponActivityByProductIdInDetailCountAll'),
    product,
    silent,
  )

/** Loads the coupons that are available on the product's page. */
export async function fetchReceivableCoupons(product: CouponQuery): Promise<PlatformCoupon[]> {
  const address = service('/product/couponActivity/queryCouponActivityByProductIdInDetail')
  return listOf(await $http.ask<PlatformCoupon[]>(address, product)).map((coupon) => ({
    ...coupon,
    status: couponStates.OFFERED,
  }))
}
