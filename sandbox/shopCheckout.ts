import type { PlatformCoupon } from '@/components/coupons/platformCoupons'
import type { CartPrices, PointsBalance, PricedLine } from '@/pages/myPKG/order/checkout/api'
import { reward, sumOf } from './members/changes'
import { changeBalance, POINTS } from './payments/balances'
import { features, refuse, type Visitor } from './server'
import { bestCoupons } from './shop/coupons'
import { priced } from './shop/prices'

/** The calls that the checkouts of the operator's shop send before they order. */

/** A member's points. A hundred of them are worth one yuan. */
const balanceFor = (visitor: Visitor) => Math.max(0, sumOf(visitor, 'integral'))

export default [
  features.post<PointsBalance | null>('/member/integral-deduction/queryMbIntegralBalance', ({ visitor }) => {
    const balance = balanceFor(visitor)
    return balance || visitor.status ? { integral: balance, balance } : null
  }),
  features.post('/member/integral-deduction/integralExchangeBalance', ({ visitor }) => {
    const balance = balanceFor(visitor)
    if (!balance) refuse('暂无可兑换的积分')
    changeBalance(visitor.id, balance, POINTS)
    reward(visitor, '积分兑换余额', { integral: -balance })
    return null
  }),

  features.post<PlatformCoupon[], { productInfos: PricedLine[] }>(
    '/product/couponActivity/queryCanUsedCouponForShop',
    ({ params, visitor }) => bestCoupons(visitor, params.productInfos),
  ),
  features.post<CartPrices, { couponId?: string | null; productItemList: PricedLine[] }>(
    '/shopCard/calculatePrice',
    ({ params: { couponId, productItemList }, visitor }) => {
      const lines = priced(visitor, productItemList, couponId)
      const totalPrice = lines.reduce((sum, { amount }) => sum + amount, 0)
      return {
        totalPrice,
        totalRealPrice: lines.reduce((sum, { share }) => sum - share, totalPrice),
        productItemList: lines.map(({ purchase: { productId, skuId }, amount, share }) => ({
          productId,
          skuId,
          totalSharePrice: share,
          totalRealPrice: amount - share,
        })),
      }
    },
  ),
]
