// @vitest-environment node
import { beforeEach, expect, it } from 'vitest'
import { visitors, type Visitor } from '../server'
import { resetState } from '../server/state'
import { bestCoupons, claim, couponsFor, couponsOf, markCoupon, reductionOf } from './coupons'

let visitor: Visitor
beforeEach(() => {
  resetState()
  visitor = visitors.value[0]!
})

const tea = (quantity: number) => [{ productId: '3001', skuId: '1', quantity }]
const claimed = (id: string) => {
  claim(visitor, (activity) => activity.id === id)
  return couponsOf(visitor)[0]!.id
}

it.each([
  ['an amount', '7401-0', 2, 1050],
  ['the price of one piece if the coupon is for a free piece', '7403', 3, 16800],
])('deducts %s', (_, id, quantity, amount) => {
  expect(reductionOf(visitor, id.includes('-') ? id : claimed(id), tea(quantity))).toBe(amount)
})

it.each([
  ['for an order below its minimum', '7401-0', [{ productId: '3005', quantity: 1 }]],
  ['for other products', '7405-0', tea(9)],
  ['that has expired', '7402-old', tea(9)],
])('refuses a coupon %s', (_, id, purchases) => {
  expect(() => reductionOf(visitor, id, purchases)).toThrow('优惠券不可用')
})

it('gives each visitor one coupon of a kind, and offers none that an order has used', () => {
  const id = claimed('7403')
  expect(() => claimed('7403')).toThrow('该兑换码已使用')
  expect(couponsFor(visitor, '3001').map((coupon) => coupon.id)).toContain(id)
  markCoupon(visitor, id, '2')
  expect(couponsFor(visitor, '3001').map((coupon) => coupon.id)).not.toContain(id)
})

it('offers the coupon that saves most first, and none that saves nothing', () => {
  const idsFor = (quantity: number) => bestCoupons(visitor, tea(quantity)).map(({ id }) => id)
  expect(idsFor(1)).toEqual(['7404-0', '7401-0'])
  const free = claimed('7403')
  expect(idsFor(1)).toEqual([free, '7404-0', '7401-0'])
})
