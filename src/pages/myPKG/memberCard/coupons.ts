import type { Query } from '@/kit/query'
import { formatDate, isAmount, round } from '@/utils/filters'
import { config, mxGet } from '@/utils/marlix/client'
import { couponTypes } from '@/utils/marlix/codes'
import { isForDesk, isForShops, isUsableAt } from '@/utils/marlix/coupons'
import type { HeldCoupon } from '@/utils/marlix/coupons'

/** The vendor's coupons that a member holds. */

export interface MemberCoupon extends HeldCoupon {
  /** See `couponTypes`. A service is shown by `couponTypeName`. */
  couponType: string
  couponTypeName?: string | null
  /** In yuan, or for a rate the share of the price that is left to pay, such as 0.85. */
  presentValue?: number | string | null
  couponName?: string | null
  /** The use of the coupon: "WEBTICKET" tickets, "WEBRM" rooms, "SC" the vendor's shop, and others. */
  suitCashierPoint?: string | null
}

/** A coupon's value, as it is shown to the member. */
export function worthOf({ couponType, couponTypeName, presentValue }: MemberCoupon) {
  if (couponType === couponTypes.SERVICE) return { value: couponTypeName }
  return couponType === couponTypes.RATE
    ? { value: isAmount(presentValue) ? round(Number(presentValue) * 10, 2) : '', unit: '折' }
    : { value: presentValue, unit: '元' }
}

/** The actions on the coupon's own page: the way to the shops that accept it, and its code for the front desk. */
export function offersOf(coupon: MemberCoupon) {
  const isForTickets = coupon.couponType === couponTypes.RATE && coupon.suitCashierPoint === 'WEBTICKET'
  return {
    showUse: Number(isForShops(coupon, coupon) || (isForTickets && isUsableAt('ONLINE', coupon))),
    showCode: Number(isForDesk(coupon)),
  }
}

export interface CouponDetail {
  /** The name. */
  descript?: string | null
  beginDatetime?: string | null
  endDatetime?: string | null
  /** HTML. */
  introduction?: string | null
  /** The number that the front desk scans. */
  no?: string | null
  code?: string | null
  couponCode?: string | null
  suitHotelCode?: string | null
  suitCashierPoint?: string | null
}

export async function fetchCoupon(couponNo: string): Promise<CouponDetail> {
  const response = await mxGet<{ couponOwnerDetailDto?: CouponDetail; couponCodeDto?: CouponDetail } | null>(
    '/api/member/findCouponDetailByCoupon.json',
    { hotelGroupCode: config.hotelGroupCode, couponNo },
  )
  return { ...response?.couponOwnerDetailDto, ...response?.couponCodeDto }
}

/** Loads the coupons that the vendor's shop accepts. */
export const fetchShopCoupons = () =>
  mxGet<{ couponCode: string }[] | null>('/api/shop/getAvaliableCouponCodes.json', {
    hotelGroupCode: config.hotelGroupCode,
  })

/** Loads the vendor's stores for a picker. Leaves out the entry "0", which stands for all of them. */
export async function fetchStores(): Promise<{ value: string; text: string }[]> {
  const { retVal } = await mxGet<Record<string, string> | null>('/hotelapi/hotel/getHotelMap', {
    __custom: true,
    hotelGroupCode: config.hotelGroupCode,
  })
  return Object.entries(retVal ?? {}).flatMap(([value, text]) => (value === '0' ? [] : { value, text }))
}

/** The page on which a coupon can be used, if the app has one. */
export function shopFor(coupon: CouponDetail): { route: string; query: Query } | undefined {
  const { code, no, couponCode, beginDatetime, suitHotelCode } = coupon
  switch (coupon.suitCashierPoint) {
    case 'WEBTICKET': {
      const couponValidFromDate = formatDate(beginDatetime, 'yyyy-MM-dd')
      return {
        route: '/pages/scenicPKG/marlixTicket/ticketList',
        query: { couponCode: code, couponNo: no, couponValidFromDate },
      }
    }
    case 'WEBRM':
      return { route: '/pages/hotelPKG/search/main', query: { couponCode: code, couponNo: no } }
    case 'SC':
      return { route: '/pages/indexPKG/culture/marlix', query: { couponCode, couponNo: no, suitHotelCode } }
    default:
      return undefined
  }
}
