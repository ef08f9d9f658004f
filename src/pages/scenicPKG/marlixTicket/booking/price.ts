import { round } from '@/utils/filters'
import type { TicketCoupon } from '../types'

/** What an order costs. Amounts come and go in yuan and are reckoned in whole fen, so that no fraction gets lost. */

const toFen = (yuan: number) => round(Number(yuan) * 100)

export interface PriceLine {
  realPrice: number
  number: number
}

export interface OrderPrice {
  totalPrice: number
  /** What the coupon takes off. An amount may be more than the total. */
  couponPrice: number
  /** What is to be paid. */
  useCouponPrice: number
}

export const isRate = ({ discountType }: Pick<TicketCoupon, 'discountType'>): boolean =>
  discountType === 'LZ' || discountType === 'MZ'

const hasThreshold = ({ discountType }: TicketCoupon) => discountType === 'MJ' || discountType === 'MZ'

export function priceOf(lines: readonly PriceLine[], coupon?: TicketCoupon): OrderPrice {
  const total = lines.reduce((sum, { realPrice, number }) => sum + toFen(realPrice) * number, 0)
  if (!coupon) return { totalPrice: total / 100, couponPrice: 0, useCouponPrice: total / 100 }
  const { discountNum } = coupon
  const due = Math.max(0, isRate(coupon) ? round(total * discountNum) : total - toFen(discountNum))
  const off = isRate(coupon) ? total - due : toFen(discountNum)
  return { totalPrice: total / 100, couponPrice: Math.max(0, off) / 100, useCouponPrice: due / 100 }
}

/** What keeps a coupon from being used for an order of this sum, in the words for the visitor. */
export function whyNotCoupon(coupon: TicketCoupon, totalPrice: number): string | undefined {
  if (!['MJ', 'LJ', 'LZ', 'MZ'].includes(coupon.discountType)) return '该优惠券不可使用'
  const { discountPriceBegin } = coupon
  if (hasThreshold(coupon) && Number(discountPriceBegin) > totalPrice) return `该优惠券满${discountPriceBegin}元可用`
  return undefined
}

/** A coupon in the words of its card: what it is worth, and how. */
export function describeTicketCoupon(coupon: TicketCoupon): { value: string; unit: '¥' | '折' | ''; rule: string } {
  const { discountType, discountNum, discountPriceBegin } = coupon
  const rate = `${round(discountNum * 10, 2)}`
  switch (discountType) {
    case 'MJ':
      return { value: `${discountNum}`, unit: '¥', rule: `优惠券满${discountPriceBegin}可用` }
    case 'LJ':
      return { value: `${discountNum}`, unit: '¥', rule: `优惠券立减${discountNum}` }
    case 'LZ':
      return { value: rate, unit: '折', rule: `优惠券${rate}折券` }
    case 'MZ':
      return { value: rate, unit: '折', rule: `优惠券满${discountPriceBegin}享${rate}折` }
    default:
      return { value: '通用券', unit: '', rule: `优惠券立减${discountNum}` }
  }
}
