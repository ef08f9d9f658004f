import type { PlatformCoupon } from '@/components/platformCoupons'
import { features, type Visitor } from './server'
import { activities, claim, couponsFor, couponsOf, takes } from './shop/coupons'

/** The coupons that a product's page offers, and those that the checkout finds. */

interface ProductQuery {
  productId: string
  mchId: string
}

/** Of the activities for a product, those that the visitor has nothing of yet. */
const offered = (visitor: Visitor, productId: string) =>
  activities().filter(
    (activity) =>
      takes(activity, productId) &&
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
  features.post<null, { id: string }>(path('getCouponByIdWhenLogin'), ({ params, visitor }) => {
    claim(visitor, ({ id, code }) => id === params.id && !code)
    return null
  }),
  features.post<null, { couponActivityCode: string }>(path('getCouponByCode'), ({ params, visitor }) => {
    claim(visitor, ({ code }) => code === params.couponActivityCode.toUpperCase())
    return null
  }),
]
