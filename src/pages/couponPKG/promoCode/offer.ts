import type { PlatformCoupon } from '@/components/platformCoupons'
import { settings } from '@/settings'
import { destinationTime, serverNow } from '@/utils/dates'
import { inYuan } from '@/utils/filters'
import { $http } from '@/utils/http'

/** A coupon as its activity gives it out. */
export interface CouponOffer extends Partial<Omit<PlatformCoupon, 'status'>> {
  /** 2: the operator has ended the activity. */
  status?: number | string | null
  /** How many of it the visitor holds and hasn't used. */
  unUsedCount?: number | null
  useRemark?: string | null
}

/** Null where there is no such activity. */
export const fetchOffer = async (id: string): Promise<CouponOffer | null> =>
  (await $http.ask<CouponOffer>(`${settings.TQV_API}/product/couponActivity/queryCouponActivityById`, { id })) ?? null

/** What an offer is worth, when it can be used, and whether it can still be had. */
export function describeOffer(offer: CouponOffer) {
  const { preferenceType, preferenceNum, purchaseAbove, validTimeType, useTimePeriod } = offer
  const { useStartTime, useEndTime, status, unUsedCount } = offer
  const above = inYuan(purchaseAbove)
  return {
    free: String(preferenceType) === '1',
    amount: String(preferenceType) === '0' ? inYuan(preferenceNum) : undefined,
    condition: purchaseAbove == null ? '' : above ? `满${above}元可用` : '任意金额可用',
    validity:
      String(validTimeType) === '1' ? `领取后${useTimePeriod}天内可用` : `${useStartTime ?? ''} - ${useEndTime ?? ''}`,
    overdue: Number(status) === 2 || serverNow() - destinationTime(useEndTime ?? '') >= 1000,
    held: Number(unUsedCount) > 0,
  }
}
