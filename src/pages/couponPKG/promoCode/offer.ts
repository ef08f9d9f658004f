import { preferenceTypes } from '@/components/coupons/platformCoupons'
import type { CouponOffer } from '@/components/coupons/platformCoupons'
import { destinationTime, serverNow } from '@/utils/dates'
import { inYuan } from '@/utils/filters'

/** Describes what an offer is worth, when it can be used, and whether the visitor can still take it. */
export function describeOffer(offer: CouponOffer) {
  const { preferenceType, preferenceNum, purchaseAbove, validTimeType, useTimePeriod } = offer
  const { useStartTime, useEndTime, status, unUsedCount } = offer
  const above = inYuan(purchaseAbove)
  return {
    free: String(preferenceType) === preferenceTypes.FREE_GOODS,
    amount: String(preferenceType) === preferenceTypes.AMOUNT ? inYuan(preferenceNum) : undefined,
    condition: purchaseAbove == null ? '' : above ? `满${above}元可用` : '任意金额可用',
    validity:
      String(validTimeType) === '1' ? `领取后${useTimePeriod}天内可用` : `${useStartTime ?? ''} - ${useEndTime ?? ''}`,
    overdue: Number(status) === 2 || serverNow() - destinationTime(useEndTime ?? '') >= 1000,
    held: Number(unUsedCount) > 0,
  }
}
