// @vitest-environment node
import { beforeEach, expect, it, vi } from 'vitest'
import type { CartOrder } from '@/pages/myPKG/order/checkout/api'
import { visitors, type Visitor } from '../server'
import { resetState } from '../server/state'
import { minutes } from '../world'
import { couponsOf } from './coupons'
import { checkoutOf, findOrder, ordersOf, payableCheckouts, shopOrders } from './orders'
import { findAccepted, place } from './placing'
import { priced } from './prices'
import { productOf } from './products'

let visitor: Visitor
beforeEach(() => {
  resetState()
  visitor = visitors.value[0]!
})

const lines = [
  { productId: '3003', quantity: 2 },
  { productId: '3005', quantity: 1 },
  { productId: '3002', quantity: 1 },
]

// Each share is the rounded part of what is left of the discount, so the last line with a price
// takes the whole rest: once 315 and 229 of the 1050 are given out, that is 506.
it('shares a coupon out among the lines, to the last fen', () => {
  const shares = priced(visitor, lines, '7401-0').map(({ share }) => share)
  expect(shares).toEqual([315, 229, 506])
  expect(shares.reduce((sum, share) => sum + share)).toBe(1050)
})

/** Orders some honey with a coupon. Here the order is built at once. */
function order(quantity: number): string {
  // The fake clock has to be in place before the order, because `place` starts the timer that
  // builds it. Until `runAllTimers` fires that timer, the flag is still 0.
  vi.useFakeTimers()
  const receiptInfo = { areaName: '贵州省贵阳市', address: '林城东路18号' }
  const cartList = [{ productId: '3005', quantity }]
  const id = place(visitor, {
    purchaserName: '林疏桐',
    purchaserPhone: '13800001001',
    receiptInfo,
    cartList,
    couponId: '7401-0',
  } as unknown as CartOrder)
  expect(findAccepted(visitor, id).flag).toBe(0)
  vi.runAllTimers()
  vi.useRealTimers()
  return id
}
const leftOf = () => productOf('3005').surplusNum
const isCouponUsed = () => couponsOf(visitor).find(({ id }) => id === '7401-0')!.status === '2'

it('takes stock and coupon for an order, and returns both if it isn’t paid in time', () => {
  const before = leftOf()
  const id = order(2)
  const { orderId } = checkoutOf(visitor, id)[0]!
  // The product's `surplusNum` is text, so the expected value is turned into text as well.
  expect([leftOf(), isCouponUsed()]).toEqual([`${Number(before) - 2}`, true])
  shopOrders.value.find((one) => one.orderId === orderId)!.orderTime = minutes(-30)
  // The elements are evaluated from left to right: `findOrder` goes first and cancels the late
  // order, and only then are stock and coupon read.
  expect([findOrder(visitor, orderId).status, leftOf(), isCouponUsed()]).toEqual([2, before, false])
  expect(payableCheckouts().find((one) => one.orderId === orderId)!.checkUnpaid).toThrow('订单已取消')
})

it('adds no order and uses no coupon if the order can’t be built', () => {
  const count = ordersOf(visitor).length
  // Nine is more than the stock of 8 in the offers. `place` still accepts the order, and the
  // refusal comes from the build, as a stored message and not as an exception.
  expect(findAccepted(visitor, order(9))).toEqual({ flag: '-1', message: '库存不足' })
  expect([ordersOf(visitor).length, isCouponUsed()]).toEqual([count, false])
})
