import type { CouponOffer, PlatformCoupon } from '@/components/coupons/platformCoupons'
import { features, type Visitor } from './server'
import { activities, claim, couponsFor, couponsOf, isOver, takes } from './shop/coupons'
import { moment } from './world'

/** Coupons of the operator's shop: on offer, to be claimed, and the visitor's own. */

interface ProductQuery {
  productId: string
  mchId: string
}

/** The activities for a product from which the visitor has no coupon yet. */
const offered = (visitor: Visitor, productId: string) =>
  activities().filter(
    (activity) =>
      takes(activity, productId) &&
      !isOver(activity) &&
      !couponsOf(visitor).some(({ couponActivityId }) => couponActivityId === activity.id),
  )

const path = (name: string) => `/product/couponActivity/${name}`

/** The first visitor's coupons for orders above an amount: more than a page of them. */
const fullCoupons = ({ id }: Visitor): PlatformCoupon[] =>
  Array.from({ length: id === '1001' ? 15 : 0 }, (_, i) => ({
    id: `75${10 + i}`,
    name: `霁川全场满减券 ${i + 1}号`,
    preferenceType: '0',
    preferenceNum: 500 + i * 100,
    purchaseAbove: 5000 + i * 1000,
    useEndTime: moment(i < 13 ? 20 + i : -2, '23:59:59'),
    status: i < 13 ? 1 : i - 11,
  }))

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
  // In the response, `status` doesn't have the value that was requested.
  features.post<PlatformCoupon[], { status?: number; myFrontStatus?: number; pageNo?: number; pageSize?: number }>(
    path('queryUserCouponList'),
    ({ params: { status, myFrontStatus, pageNo = 1, pageSize = 1000 }, visitor }) =>
      couponsOf(visitor)
        .filter((coupon) => Number(coupon.status) === (status ?? myFrontStatus))
        .slice((pageNo - 1) * pageSize, pageNo * pageSize)
        .map((coupon) => ({ ...coupon, status: 0 })),
  ),
  // Visitors who have scanned the coupon's code can see it before they sign in.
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
  // The response has no total: the list is over after an empty page.
  features.post<PlatformCoupon[], { frontStatus: number; pageNo: number; pageSize: number }>(
    '/product/app-full-coupon-user/queryForList',
    ({ params: { frontStatus, pageNo, pageSize }, visitor }) =>
      fullCoupons(visitor)
        .filter(({ status }) => status === frontStatus)
        .slice((pageNo - 1) * pageSize, pageNo * pageSize),
  ),
]
