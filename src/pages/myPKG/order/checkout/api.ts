import type { DeliveryAddress } from '@/components/contacts/deliveryAddresses'
import type { Traveller } from '@/components/contacts/travellers'
import type { PlatformCoupon } from '@/components/coupons/platformCoupons'
import type { CartLine } from '@/components/shop/cart'
import type { BusinessType, TimeSlot, UsableDate } from '@/components/shop/products'
import { settings } from '@/settings'
import { $encrypt } from '@/utils/globalMethods/crypto'
import { $http } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'

/** The requests of the operator's shop checkouts. Money is in fen, times are "YYYY-MM-DD 00:00:00". */

/** The buyer, their coupon, and the visitor whose link they have followed. */
interface Buyer {
  purchaserOpenId: string
  purchaserName: string
  purchaserPhone: string
  /** `null` or an empty string without a coupon. */
  couponId: string | null
  couponType?: PlatformCoupon['couponType']
  shareOpenId: string
  shareId: string
}

/** The order for one product. */
export interface ProductOrder extends Buyer {
  productId: string
  saleMerchantId: string
  skuId: string | null
  quantity: number
  businessTypeId: BusinessType | ''
  subAppId: null
  purchaserCardNo: string
  useStartTime: string
  useEndTime: string
  orderPersonList: (Traveller & { personId: Traveller['contactId']; cardNo?: string | null })[]
  remark: string
  periodId: string
  periodStartTime: string
  periodEndTime: string
  receiptInfo: Pick<DeliveryAddress, 'areaName' | 'areaCode' | 'address'>
  /** The region that the buyer comes from. */
  fromArea: string
  fromAreaName: string
}

/** A line of the cart, with its share of the prices that the back end has calculated. */
export interface PricedLine extends CartLine {
  remark?: string
  totalSharePrice?: number
  totalRealPrice?: number
}

/** The order for the products chosen in the cart. */
export interface CartOrder extends Buyer {
  receiptInfo: Omit<DeliveryAddress, 'id'> & { id?: DeliveryAddress['id'] }
  cartList: (PricedLine & { saleMerchantId: string })[]
}

/** The cart's prices, as calculated by the back end. */
export interface CartPrices {
  /** Before the discount. */
  totalPrice?: number | null
  totalRealPrice?: number | null
  productItemList?: { productId: string; skuId?: string | null; totalSharePrice: number; totalRealPrice: number }[]
}

const path = (name: string) => `${settings.TQV_API}${name}`

/** Resolves with the id of the checkout: the parent of the orders that the back end now builds. */
export const sendOrder = async (order: ProductOrder | CartOrder): Promise<string> =>
  $http.load<string>(path('/order/order/placeOrder'), await $encrypt(order))

/* ---------- one product ---------- */

const calendars: Partial<Record<BusinessType, string>> = { 1: 'ticket', 3: 'coupon', 4: 'hotel', 8: 'education' }

/** Loads the days on which a product can be used, with their prices. */
export async function fetchUsableDates(product: { id: string; businessTypeId: BusinessType }): Promise<UsableDate[]> {
  const address = path(`/product/${calendars[product.businessTypeId]}/queryCanUseDate`)
  return listOf(await $http.ask<UsableDate[]>(address, { id: product.id })).filter(({ canUseDate }) => canUseDate)
}

/** Loads the time slots of a day in which a ticket can be used. */
export const fetchSlots = async (day: { productId: string; sessionDate: string }): Promise<TimeSlot[]> =>
  listOf(await $http.ask<TimeSlot[]>(path('/product/ticket/queryTicketSurplusStock'), day)).filter(
    ({ beginTime, endTime }) => beginTime && endTime,
  )

/** A member's points, and the balance that they can be exchanged for. */
export interface PointsBalance {
  integral?: number | null
  balance?: number | null
}

export const fetchPoints = async (): Promise<PointsBalance> =>
  (await $http.ask<PointsBalance>(path('/member/integral-deduction/queryMbIntegralBalance'), {})) ?? {}

/** Exchanges all points for balance. */
export const exchangePoints = () => $http.ask(path('/member/integral-deduction/integralExchangeBalance'), {})

/* ---------- the cart ---------- */

export const fetchCartCoupons = async (productInfos: readonly PricedLine[]): Promise<PlatformCoupon[]> =>
  listOf(await $http.ask<PlatformCoupon[]>(path('/product/couponActivity/queryCanUsedCouponForShop'), { productInfos }))

export const fetchCartPrices = (order: { couponId: string | null; productItemList: readonly PricedLine[] }) =>
  $http.load<CartPrices>(path('/shopCard/calculatePrice'), order)
