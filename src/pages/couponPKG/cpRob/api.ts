import { settings } from '@/settings'
import { adoptServerTime, destinationTime } from '@/utils/dates'
import { $http } from '@/utils/requests/http'
import { seal, unseal } from './exchange'

export interface CouponDetail {
  /** See `stocks`. */
  cpStatus: number
  /** The service's time, "YYYY-MM-DD HH:mm:ss". */
  time?: string | null
  couponTitle?: string | null
  couponDescription?: string | null
}

export interface GrabRequest {
  userId: string | number | undefined
  groupId: string
  couponActivityId: string
}

export interface GrabResponse {
  /** "0" grabbed, "1" and "3" sold out, "2" grabbed before. Any other code means bad luck. */
  code: string
}

export async function fetchDetail(id: string): Promise<CouponDetail> {
  const askedAt = Date.now()
  const detail = unseal<CouponDetail>(
    await $http.load<string>(`${settings.COUPON_API}/couponActivity/queryForDetail`, { id }),
  )
  const time = destinationTime(detail.time ?? '')
  if (time) adoptServerTime(time, askedAt, 1000)
  return detail
}

/** Requests one coupon. The service expects the fields in this order. */
export const grab = ({ userId, groupId, couponActivityId }: GrabRequest) =>
  $http.load<GrabResponse>(`${settings.COUPON_API}/user-coupon/distributeCoupon`, {
    data: seal({ userId, groupId, couponActivityId }),
  })
