import { isAmount } from '@/utils/filters'
import { couponTypes } from '@/utils/marlix/codes'
import { listOf } from '@/utils/requests/oddAnswers'
import type { MemberCoupon, RateTerms, ReservationCheck } from '../records'

/** The price of a stay, and the discount of coupons. Amounts are passed in yuan but calculated in whole fen. */

export interface StayPrice {
  /** For all rooms and nights. */
  rateSum: number
  nights: { rsvDate: string; realPrice: number }[]
  productCode?: string | null
  terms: RateTerms
}

const fen = (yuan: number | string | null | undefined) => Math.round(Number(yuan ?? 0) * 100)

export const readPrice = ({
  rateSum,
  everyDayDetails,
  productCode,
  mxProductDetailDto,
}: ReservationCheck): StayPrice => ({
  rateSum: fen(rateSum) / 100,
  productCode,
  nights: listOf(everyDayDetails).map(({ rsvDate, realPrice }) => ({ rsvDate, realPrice: fen(realPrice) / 100 })),
  terms: mxProductDetailDto ?? {},
})

const { RATE, FREE_NIGHT } = couponTypes
const takesAmount = (couponType: string) => ['DF', 'CP'].includes(couponType)

/** How many coupons can be used for an order. */
export function couponLimit({ terms: { ticket }, nights }: StayPrice, rooms: number): number {
  return { ROOM: rooms, ROOM_NIGHT: rooms * nights.length, RESRV: 1 }[ticket ?? ''] ?? 0
}

/** Whether the visitor can use coupons. Some rates take none, and neither do stays that are paid with points. */
export const takesCoupons = ({ terms }: StayPrice): boolean => terms.ticket !== 'NONE' && terms.payMethod !== 'SCORE'

/** Whether a coupon is only for a single room and night. */
export const isForOneNight = ({ couponType }: MemberCoupon): boolean => couponType === RATE || couponType === FREE_NIGHT

/** The coupons that can be used for a stay. One for a free night must be worth the whole price. */
export const usableCoupons = (coupons: readonly MemberCoupon[], { rateSum }: StayPrice): MemberCoupon[] =>
  coupons.filter(
    ({ couponType, presentValue }) =>
      takesAmount(couponType) || couponType === RATE || (couponType === FREE_NIGHT && Number(presentValue) >= rateSum),
  )

/** The coupons that the app chooses by default. The vendor lists the best ones first. */
export const bestCoupons = (usable: readonly MemberCoupon[], limit: number, isOneNight: boolean): MemberCoupon[] =>
  isOneNight ? usable.slice(0, Math.min(limit, 1)) : usable.filter((one) => !isForOneNight(one)).slice(0, limit)

export interface Discount {
  /** Yuan. */
  total: number
  /** The discount of each coupon, in the order of the coupons. */
  shares: number[]
}

/** A single coupon applies to the whole stay; several apply to one room and night each, the most expensive first. */
export function discountOf(coupons: readonly MemberCoupon[], { rateSum, nights }: StayPrice, rooms: number): Discount {
  const sum = fen(rateSum)
  const [only, ...others] = coupons
  let shares: number[] = []
  if (only && !others.length) shares = [Math.min(sum, valueOf(only, sum))]
  else {
    const prices = nights
      .flatMap(({ realPrice }) => Array<number>(rooms).fill(fen(realPrice)))
      .sort((one, other) => other - one)
    shares = coupons.map(({ presentValue }, turn) => Math.min(fen(presentValue), prices[turn] ?? 0))
  }
  const total = Math.min(
    sum,
    shares.reduce((all, share) => all + share, 0),
  )
  return { total: total / 100, shares: shares.map((share) => share / 100) }
}

function valueOf({ couponType, presentValue }: MemberCoupon, sum: number): number {
  if (couponType === RATE) return Math.round(sum * (1 - Number(presentValue)))
  if (couponType === FREE_NIGHT) return sum
  return takesAmount(couponType) ? fen(presentValue) : 0
}

/** The amount due. */
export const dueOf = ({ rateSum }: StayPrice, { total }: Discount): number => (fen(rateSum) - fen(total)) / 100

/** Formats yuan: with two decimals unless the amount is whole, and as "-" if it is unknown. */
export function yuanText(amount: number | string | null | undefined): string {
  if (!isAmount(amount)) return '-'
  const yuan = Number(amount)
  return Number.isInteger(yuan) ? `${yuan}` : yuan.toFixed(2)
}
