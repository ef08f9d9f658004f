import { couponStates, hasBegun, preferenceTypes } from '@/components/coupons/platformCoupons'
import type { PlatformCoupon } from '@/components/coupons/platformCoupons'

/** Calculates what coupons take off an order. Money in fen. */

const isFree = ({ preferenceType }: PlatformCoupon) => `${preferenceType}` === preferenceTypes.FREE_GOODS
const isAmount = ({ preferenceType }: PlatformCoupon) => `${preferenceType}` === preferenceTypes.AMOUNT
const faceValue = ({ preferenceNum }: PlatformCoupon) => Number(preferenceNum) || 0

const isUsable = (coupon: PlatformCoupon, total: number) =>
  total >= (Number(coupon.purchaseAbove) || 0) && hasBegun(coupon)

/** Marks for `CouponList` which coupons can be used for an order with this total. */
export const marked = (coupons: readonly PlatformCoupon[], total: number): PlatformCoupon[] =>
  coupons.map((coupon) => ({
    ...coupon,
    status: isUsable(coupon, total) ? couponStates.RECEIVED : couponStates.UNUSABLE,
  }))

/** Returns a coupon that makes a piece free, or else the one that takes off most. Among equals, prefers a plain one. */
export function bestCoupon(coupons: readonly PlatformCoupon[], total: number): PlatformCoupon | undefined {
  const usable = coupons.filter((coupon) => isUsable(coupon, total))
  const free = usable.find(isFree)
  if (free) return free
  const most = Math.max(...usable.filter(isAmount).map(faceValue))
  const best = usable.filter((coupon) => isAmount(coupon) && faceValue(coupon) === most)
  return best.find(({ couponType }) => Number(couponType) === 1) ?? best[0]
}

/** The amount that a coupon takes off. Only one piece is free, however many are bought. */
export const reductionOf = (coupon: PlatformCoupon | undefined, unitPrice: number): number =>
  !coupon ? 0 : isFree(coupon) ? unitPrice : faceValue(coupon)
