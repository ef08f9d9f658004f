import type { TicketCoupon } from '@/pages/scenicPKG/marlixTicket/api'
import { discountTypes, isRate } from '@/utils/marlix/codes'
import { refuse, state } from '../server'
import { day, type Ticket } from '../world'

/** The coupons that every member of the vendor holds for tickets. Each can be used once. */

type Kind = Omit<TicketCoupon, 'couponNo' | 'validDateType' | 'beginDatetime' | 'endDatetime'> & { days: number }

const kinds: Kind[] = [
  {
    couponCode: 'TK20',
    couponName: '门票满减券',
    discountType: discountTypes.AMOUNT_ABOVE,
    discountNum: 20,
    discountPriceBegin: 100,
    days: 60,
  },
  { couponCode: 'TK10', couponName: '新会员立减券', discountType: discountTypes.AMOUNT, discountNum: 10, days: 30 },
  { couponCode: 'TK85', couponName: '夜游八五折券', discountType: discountTypes.RATE, discountNum: 0.85, days: 45 },
  {
    couponCode: 'TK80',
    couponName: '家庭出游折扣券',
    discountType: discountTypes.RATE_ABOVE,
    discountNum: 0.8,
    discountPriceBegin: 300,
    days: 90,
  },
]

/** The kinds of coupons that a ticket takes. */
export function couponsFor({ price, period, tags }: Ticket): string[] {
  if (!price || period) return []
  return kinds.map(({ couponCode }) => couponCode).filter((code) => code !== 'TK85' || tags.includes('夜游'))
}

/** The numbers of the coupons that were used. */
const used = state<string[]>('usedTicketCoupons', () => [])

/** All coupons that a member was given. `sta` is "U" for a used one, else "I". */
export const everyTicketCoupon = (memberId: string): (TicketCoupon & { sta: 'U' | 'I' })[] =>
  kinds.map(({ days, ...kind }) => {
    const couponNo = `${memberId}-${kind.couponCode}`
    return {
      ...kind,
      couponNo,
      sta: used.value.includes(couponNo) ? 'U' : 'I',
      validDateType: '2',
      beginDatetime: `${day(-5)} 00:00:00`,
      endDatetime: `${day(days)} 23:59:59`,
    }
  })

export const couponsOf = (memberId: string): TicketCoupon[] =>
  everyTicketCoupon(memberId).filter(({ sta }) => sta === 'I')

/** Uses a member's coupon for an order. The caller calculates the discount. */
export function useCoupon(memberId: string, couponNo: string): TicketCoupon {
  const coupon = couponsOf(memberId).find((one) => one.couponNo === couponNo)
  if (!coupon) return refuse('优惠券不可使用')
  used.value.push(couponNo)
  return coupon
}

/** Returns a coupon when its order is cancelled. */
export function returnCoupon(couponNo: string): void {
  used.value = used.value.filter((one) => one !== couponNo)
}

/** The discount that a coupon gives on a sum, in yuan. */
export function discountOf(coupon: TicketCoupon, sum: number): number {
  const { discountNum, discountPriceBegin } = coupon
  if (sum < (discountPriceBegin ?? 0)) return refuse(`该优惠券满${discountPriceBegin}元可用`)
  const off = isRate(coupon) ? sum * (1 - discountNum) : discountNum
  return Math.round(Math.min(off, sum) * 100) / 100
}
