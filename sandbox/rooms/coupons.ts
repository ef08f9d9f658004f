import type { MemberCoupon } from '@/pages/hotelPKG/records'
import { couponTypes } from '@/utils/marlix/codes'
import { refuse, state } from '../server'
import { day } from '../world'

/** The coupons that every member of the vendor holds for rooms. Each can be used once. */

interface Kind {
  couponCode: string
  couponType: 'DF' | 'CP' | 'RF' | 'FR' | 'SC'
  couponName: string
  presentValue: number
  /** How many of them a member holds, and for how many days. */
  count?: number
  days: number
  /** The minimum price of the stay. */
  least?: number
}

const kinds: Kind[] = [
  { couponCode: 'RM60', couponType: 'DF', couponName: '住宿立减券', presentValue: 60, count: 3, days: 60 },
  { couponCode: 'RM12', couponType: 'CP', couponName: '会员生日券', presentValue: 12.5, count: 2, days: 2 },
  { couponCode: 'RM200', couponType: 'DF', couponName: '多间同住礼券', presentValue: 200, days: 90, least: 1500 },
  { couponCode: 'RM85', couponType: couponTypes.RATE, couponName: '客房八五折券', presentValue: 0.85, days: 45 },
  { couponCode: 'RMFREE', couponType: couponTypes.FREE_NIGHT, couponName: '免费房晚券', presentValue: 300, days: 120 },
  { couponCode: 'RMTEA', couponType: 'SC', couponName: '下午茶券', presentValue: 1, days: 30 },
]

/** The codes of all coupons that a rate may accept. */
export const roomCouponCodes = kinds.map(({ couponCode }) => couponCode).join(',')

/** The numbers of the coupons that were used. */
const used = state<string[]>('usedRoomCoupons', () => [])

interface HeldCoupon extends MemberCoupon {
  least: number
}

/** All coupons that a member was given. `sta` is "U" for a used one, else "I". */
export const everyRoomCoupon = (memberId: string): (HeldCoupon & { sta: 'U' | 'I' })[] =>
  kinds
    .flatMap(({ count = 1, days, least = 0, ...kind }) =>
      Array.from({ length: count }, (_, index) => ({
        ...kind,
        least,
        couponNo: `${memberId}-${kind.couponCode}-${index + 1}`,
        validFromDate: `${day(-5)} 00:00:00`,
        validToDate: `${day(days)} 23:59:59`,
        ifNeedExpireRemind: days < 4 ? ('T' as const) : ('F' as const),
      })),
    )
    .map((coupon) => ({ ...coupon, sta: used.value.includes(coupon.couponNo) ? 'U' : 'I' }))

const couponsOf = (memberId: string) => everyRoomCoupon(memberId).filter(({ sta }) => sta === 'I')

/** The coupons that a member can use for a stay with this total price. The best ones come first. */
export const roomCoupons = (memberId: string, codes: string, total: number, date: string): MemberCoupon[] =>
  couponsOf(memberId)
    .filter(({ couponCode, least }) => codes.split(',').includes(couponCode ?? '') && total >= least)
    .filter(({ validToDate }) => (validToDate ?? '') >= date)
    .sort((one, other) => roomDiscount([other], [total]) - roomDiscount([one], [total]))

/** The discount that coupons give on a stay, in fen. `prices` has the price of each night and room, in yuan. */
export function roomDiscount(coupons: MemberCoupon[], prices: number[]): number {
  const nights = prices.map((price) => Math.round(price * 100)).sort((a, b) => b - a)
  const total = nights.reduce((sum, price) => sum + price, 0)
  const [only, ...others] = coupons
  if (!only) return 0
  const value = (coupon: MemberCoupon) => Math.round(Number(coupon.presentValue) * 100)
  if (others.length) return coupons.reduce((sum, coupon, turn) => sum + Math.min(value(coupon), nights[turn] ?? 0), 0)
  if (only.couponType === couponTypes.FREE_NIGHT) return total
  if (only.couponType === couponTypes.RATE) return Math.round(total * (1 - Number(only.presentValue)))
  return Math.min(total, value(only))
}

export function findCoupons(memberId: string, numbers: string, total: number): MemberCoupon[] {
  const held = couponsOf(memberId)
  return numbers
    .split(';')
    .filter(Boolean)
    .map(
      (number) => held.find(({ couponNo, least }) => couponNo === number && total >= least) ?? refuse('优惠券不可使用'),
    )
}

export function useCoupons(coupons: MemberCoupon[]): void {
  used.value.push(...coupons.map(({ couponNo }) => couponNo))
}

export function returnCoupons(numbers: string[]): void {
  used.value = used.value.filter((one) => !numbers.includes(one))
}
