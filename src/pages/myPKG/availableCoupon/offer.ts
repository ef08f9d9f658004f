import { formatDate } from '@/utils/filters'
import type { CouponOffer } from '@/utils/marlix/coupons'

/** A coupon that the vendor offers to members. */
export interface MemberCouponOffer extends CouponOffer {
  couponName: string
  couponDescribe?: string | null
  /** The period in which the coupon can be received. */
  startTime: string
  endTime: string
  /** "byDate": valid until `vrDateEnd`. "byDays": valid for `vrValidDays` days. */
  vrDateType?: string | null
  vrDateEnd?: string | null
  vrValidDays?: number | string | null
  /** The activity that offers the coupon. */
  name?: string | null
  /** The maximum for each member. */
  limitNumber?: number | null
}

export function describeValidity({ vrDateType, vrDateEnd, vrValidDays }: MemberCouponOffer): string {
  const date = vrDateType === 'byDate' && formatDate(vrDateEnd, 'yyyy年MM月dd日')
  if (date) return `${date}前有效`
  return vrDateType === 'byDays' && vrValidDays ? `${vrValidDays}天内有效` : ''
}
