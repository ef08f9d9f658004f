import { round } from '@/utils/filters'
import { discountTypes, isRate } from '@/utils/marlix/codes'
import type { TicketCoupon } from '../types'

/** The price of an order. Amounts are passed in yuan but calculated in whole fen, so that no fraction gets lost. */

const toFen = (yuan: number | null | undefined) => round(Number(yuan ?? NaN) * 100)

const { AMOUNT, AMOUNT_ABOVE, RATE, RATE_ABOVE } = discountTypes
const knownTypes: string[] = [AMOUNT, AMOUNT_ABOVE, RATE, RATE_ABOVE]

export interface PriceLine {
  realPrice?: number | null
  number: number
}

/** All amounts are `NaN` if the vendor hasn't sent the price of something that is ordered. */
export interface OrderPrice {
  totalPrice: number
  /** The coupon's discount. A fixed amount may be more than the total. */
  couponPrice: number
  /** The amount due. */
  useCouponPrice: number
}

const hasThreshold = ({ discountType }: TicketCoupon) => discountType === AMOUNT_ABOVE || discountType === RATE_ABOVE

export function priceOf(lines: readonly PriceLine[], coupon?: TicketCoupon): OrderPrice {
  const total = lines.reduce((sum, { realPrice, number }) => (number ? sum + toFen(realPrice) * number : sum), 0)
  if (!coupon) return { totalPrice: total / 100, couponPrice: 0, useCouponPrice: total / 100 }
  const { discountNum } = coupon
  const due = Math.max(0, isRate(coupon) ? round(total * discountNum) : total - toFen(discountNum))
  const off = isRate(coupon) ? total - due : toFen(discountNum)
  return { totalPrice: total / 100, couponPrice: Math.max(0, off) / 100, useCouponPrice: due / 100 }
}

/** Why a coupon can't be used for an order of this sum, as a message for the visitor. */
export function whyNotCoupon(coupon: TicketCoupon, totalPrice: number): string | undefined {
  if (!knownTypes.includes(coupon.discountType)) return '该优惠券不可使用'
  const { discountPriceBegin } = coupon
  if (hasThreshold(coupon) && Number(discountPriceBegin) > totalPrice) return `该优惠券满${discountPriceBegin}元可用`
  return undefined
}

/** The texts on a coupon's card: its value and its rule. */
export function describeTicketCoupon(coupon: TicketCoupon): { value: string; unit: '¥' | '折' | ''; rule: string } {
  const { discountType, discountNum, discountPriceBegin } = coupon
  const rate = `${round(discountNum * 10, 2)}`
  switch (discountType) {
    case AMOUNT_ABOVE:
      return { value: `${discountNum}`, unit: '¥', rule: `优惠券满${discountPriceBegin}可用` }
    case AMOUNT:
      return { value: `${discountNum}`, unit: '¥', rule: `优惠券立减${discountNum}` }
    case RATE:
      return { value: rate, unit: '折', rule: `优惠券${rate}折券` }
    case RATE_ABOVE:
      return { value: rate, unit: '折', rule: `优惠券满${discountPriceBegin}享${rate}折` }
    default:
      return { value: '通用券', unit: '', rule: `优惠券立减${discountNum}` }
  }
}
