import { formatDate } from '@/utils/filters'
import type { CouponOffer } from '@/utils/marlix/coupons'

/** What the vendor tells of a coupon that members can receive. */
export interface MemberCouponOffer extends CouponOffer {
  couponName: string
  couponDescribe?: string | null
  /** When it can be received. */
  startTime: string
  endTime: string
  /** How long it is valid: "byDate" until `vrDateEnd`, "byDays" so many days. */
  vrDateType?: string | null
  vrDateEnd?: string | null
  vrValidDays?: number | string | null
  /** The activity that offers it. */
  name?: string | null
  /** Most that a member may receive. */
  limitNumber?: number | null
}

export function describeValidity({ vrDateType, vrDateEnd, vrValidDays }: MemberCouponOffer): string {
  const date = vrDateType === 'byDate' && formatDate(vrDateEnd, 'yyyy年MM月dd日')
  if (date) return `${date}前有效`
  return vrDateType === 'byDays' && vrValidDays ? `${vrValidDays}天内有效` : ''
}
