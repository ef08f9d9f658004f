import { destinationTime, serverNow } from '@/utils/dates'
import type { ContentLink } from '@/utils/links/routeDrop'
import { textOf } from '@/utils/requests/oddAnswers'
import type { GrabbedCoupon } from './activities'

/** The state of a grabbed coupon, and the texts that describe it to the visitor. */

/** The `status` of a grabbed coupon. All others are void, and `noteOf` says why. */
export const grabbedStates = { GRANTED: 0, USED: 1, EXPIRED: 2, PENDING: 3 } as const

const toMinute = (time: unknown) => textOf(time).slice(0, 16)

export const hasStarted = ({ useStartTime }: GrabbedCoupon): boolean =>
  !(serverNow() < destinationTime(textOf(useStartTime)))

/** Counts a granted coupon as expired as soon as its time is over: the service only updates its status later. */
export const stateOf = ({ status, useEndTime }: GrabbedCoupon): number =>
  Number(status) === grabbedStates.GRANTED && serverNow() > destinationTime(textOf(useEndTime))
    ? grabbedStates.EXPIRED
    : Number(status)

/** When a coupon can be used, or why it can't. */
export function noteOf(coupon: GrabbedCoupon): string {
  switch (Number(coupon.status)) {
    case grabbedStates.PENDING:
      return '正在发券中，请稍候'
    case 4:
      return '不符合发券规则，券已作废'
    case 5:
    case 6:
      return '券已作废，详情请咨询客服'
    default:
      return hasStarted(coupon) ? `有效期至${toMinute(coupon.useEndTime)}` : `${toMinute(coupon.useStartTime)}后可使用`
  }
}

/** The link to where a coupon can be used. `undefined` if it can't be used now. */
export function placeToUse(coupon: GrabbedCoupon): ContentLink | undefined {
  const { source } = coupon
  if (stateOf(coupon) !== grabbedStates.GRANTED || !hasStarted(coupon) || !source) return
  if (typeof source !== 'string') return source as ContentLink
  try {
    return (JSON.parse(source) as ContentLink | null) ?? undefined
  } catch {
    return
  }
}
