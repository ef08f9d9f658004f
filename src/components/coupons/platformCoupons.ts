import { plainCode } from '@/kit/scan'
import { settings } from '@/settings'
import { destinationTime, serverNow } from '@/utils/dates'
import { inYuan, isAmount } from '@/utils/filters'
import { $http, SUCCESS } from '@/utils/requests/http'
import { recoverIfLost } from '@/utils/requests/lostAnswers'
import { listOf, textOf } from '@/utils/requests/oddAnswers'

type Code = string | number

/** What a coupon takes off: its `preferenceType`. */
export const preferenceTypes = { AMOUNT: '0', FREE_GOODS: '1' } as const

/** The `status` of a coupon, as strings. */
export const couponStates = { UNUSABLE: '-1', OFFERED: '0', RECEIVED: '1', USED: '2', VOID: '3' } as const

/** A coupon of the platform's own activities. Money in fen; codes may come as numbers or strings. */
export interface PlatformCoupon {
  id: string
  name: string
  /** See `preferenceTypes`. */
  preferenceType: Code
  preferenceNum?: number | string | null
  /** The minimum total of the order; "0" is any amount. */
  purchaseAbove?: number | string | null
  /** 1: valid for `useTimePeriod` days after it was received; otherwise from `useStartTime` to `useEndTime`. */
  validTimeType?: Code | null
  useTimePeriod?: Code | null
  useStartTime?: string | null
  useEndTime?: string | null
  /** See `couponStates`. */
  status?: Code
  /** See `isRate`. */
  couponType?: Code | null
  /** The rate of a discount in percent; `preferenceNum` is what it takes off. */
  discountRatio?: number | null
  couponActivityId?: string | null
}

const toMinute = (time: string | null | undefined) => textOf(time).slice(0, 16)

export const hasBegun = ({ useStartTime }: PlatformCoupon): boolean =>
  !useStartTime || serverNow() >= destinationTime(useStartTime)

/** Whether a coupon takes off a share of the price. Such a coupon has no claim page. */
export const isRate = ({ couponType }: PlatformCoupon): boolean => Number(couponType) === 2

/** Describes to the visitor what a coupon is worth and when it can be used. */
export function describeCoupon(coupon: PlatformCoupon) {
  const { preferenceType, preferenceNum, purchaseAbove, validTimeType, useTimePeriod, status } = coupon
  const end = toMinute(coupon.useEndTime)
  const onReceipt = String(validTimeType) === '1' && String(status) === couponStates.OFFERED
  return {
    amount:
      String(preferenceType) === preferenceTypes.AMOUNT && isAmount(preferenceNum) ? inYuan(preferenceNum) : undefined,
    free: String(preferenceType) === preferenceTypes.FREE_GOODS,
    condition: Number(purchaseAbove) ? `满${inYuan(purchaseAbove)}可用` : '任意金额可用',
    validity: onReceipt
      ? `领取后${useTimePeriod}天内可用`
      : hasBegun(coupon)
        ? end && `有效期至${end}`
        : `${toMinute(coupon.useStartTime)}后可使用`,
  }
}

/**
 * Loads the visitor's own coupons in one state. The back end has different codes for the states in its query and in its
 * records, so `status` sets the one that the cards show.
 */
export async function fetchOwnCoupons(question: object, status: number): Promise<PlatformCoupon[]> {
  const address = `${settings.TQV_API}/product/couponActivity/queryUserCouponList`
  return listOf(await $http.ask<PlatformCoupon[]>(address, question)).map((coupon) => ({ ...coupon, status }))
}

/** A coupon that an activity gives out. */
export interface CouponOffer extends Partial<Omit<PlatformCoupon, 'status'>> {
  /** 2: the operator has ended the activity. */
  status?: number | string | null
  /** How many of these coupons the visitor holds and hasn't used. */
  unUsedCount?: number | null
  useRemark?: string | null
}

/** `null` if there is no such activity. */
export const fetchOffer = async (id: string): Promise<CouponOffer | null> =>
  (await $http.ask<CouponOffer>(`${settings.TQV_API}/product/couponActivity/queryCouponActivityById`, { id })) ?? null

/**
 * Gives the visitor a coupon of an activity. `held` is how many unused ones they had before: if the response is lost, a
 * higher number shows that they have received it.
 */
export const receiveCoupon = (id: string, held = 0): Promise<{ errorCode: string }> =>
  recoverIfLost<{ errorCode: string }>(
    () => $http.post(`${settings.TQV_API}/product/couponActivity/getCouponByIdWhenLogin`, { id }),
    async () => (Number((await fetchOffer(id))?.unUsedCount) > held ? { errorCode: SUCCESS } : undefined),
  )

/** Exchanges a redeem code for a coupon. */
export const redeemCoupon = (couponActivityCode: string, channelId?: string) =>
  $http.post(`${settings.TQV_API}/product/couponActivity/getCouponByCode`, { couponActivityCode, channelId })

/** Formats a redeem code in groups of four, whatever spaces were typed or pasted. */
export const formatRedeemCode = (text: string): string => plainCode(text).replace(/.{4}(?=.)/g, '$& ')

/** Loads the visitor's unused coupons that are valid for a product. */
export async function fetchCouponsFor(product: { productId: string; mchId: string }): Promise<PlatformCoupon[]> {
  const address = `${settings.TQV_API}/product/couponActivity/queryUnUsedCouponByProductId`
  return listOf(await $http.ask<PlatformCoupon[]>(address, product))
}
