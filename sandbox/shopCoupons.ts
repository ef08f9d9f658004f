import type { PlatformCoupon } from '@/components/platformCoupons'
import type { CouponOffer } from '@/pages/couponPKG/promoCode/offer'
import { features, type Visitor } from './server'
import { activities, claim, couponsFor, couponsOf, isOver, takes } from './shop/coupons'

/** Coupons of the operator's shop: on offer, to be claimed, and the visitor's own. */

interface ProductQuery {
  productId: string
  mchId: string
}

/** Of the activities for a product, those that the visitor has nothing of yet. */
const offered = (visitor: Visitor, productId: string) =>
  activities().filter(
    (activity) =>
      takes(activity, productId) &&
      !isOver(activity) &&
      !couponsOf(visitor).some(({ couponActivityId }) => couponActivityId === activity.id),
  )

const path = (name: string) => `/product/couponActivity/${name}`

export default [
  features.post<
    { availableInDetailCount: number; notAvailableInDetailCount: number; unUsedCouponCount: number },
    ProductQuery
  >(path('queryCouponActivityByProductIdInDetailCountAll'), ({ params: { productId }, visitor }) => {
    const found = offered(visitor, productId)
    return {
      availableInDetailCount: found.filter(({ code }) => !code).length,
      notAvailableInDetailCount: found.filter(({ code }) => code).length,
      unUsedCouponCount: couponsFor(visitor, productId).length,
    }
  }),
  features.post<PlatformCoupon[], ProductQuery>(path('queryCouponActivityByProductIdInDetail'), ({ params, visitor }) =>
    offered(visitor, params.productId).filter(({ code }) => !code),
  ),
  features.post<PlatformCoupon[], ProductQuery>(path('queryUnUsedCouponByProductId'), ({ params, visitor }) =>
    couponsFor(visitor, params.productId),
  ),
  // The records say something else of their state than they were asked for.
  features.post<PlatformCoupon[], { status?: number; myFrontStatus?: number; pageNo?: number; pageSize?: number }>(
    path('queryUserCouponList'),
    ({ params: { status, myFrontStatus, pageNo = 1, pageSize = 1000 }, visitor }) =>
      couponsOf(visitor)
        .filter((coupon) => Number(coupon.status) === (status ?? myFrontStatus))
        .slice((pageNo - 1) * pageSize, pageNo * pageSize)
        .map((coupon) => ({ ...coupon, status: 0 })),
  ),
  // Who has scanned its code may look at it before signing in.
  features.post<CouponOffer | null, { id: string }>(path('queryCouponActivityById'), ({ params, guest }) => {
    const activity = activities().find(({ id }) => id === `${params.id}`)
    if (!activity) return null
    const held = (guest ? couponsOf(guest) : []).filter((one) => one.couponActivityId === activity.id)
    const unUsedCount = held.filter(({ status }) => status === '1').length
    return { ...activity, status: activity.stopped ? 2 : 1, unUsedCount }
  }),
  features.post<null, { id: string }>(path('getCouponByIdWhenLogin'), ({ params, visitor }) => {
    claim(visitor, ({ id, code }) => id === params.id && !code)
    return null
  }),
  features.post<null, { couponActivityCode: string }>(path('getCouponByCode'), ({ params, visitor }) => {
    claim(visitor, ({ code }) => code === params.couponActivityCode.toUpperCase())
    return null
  }),
]
