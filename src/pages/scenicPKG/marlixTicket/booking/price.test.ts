import { expect, it } from 'vitest'
import type { TicketCoupon } from '../types'
import { describeTicketCoupon, priceOf, whyNotCoupon } from './price'

const coupon = (discountType: string, discountNum: number, discountPriceBegin?: number): TicketCoupon => ({
  couponNo: '1',
  couponCode: 'K',
  couponName: '券',
  discountType,
  discountNum,
  discountPriceBegin,
})

it.each([
  ['no coupon', [[19.9, 3]], undefined, [59.7, 0, 59.7]],
  ['prices that are no binary fractions', [[0.1, 1], [0.2, 1]], undefined, [0.3, 0, 0.3]], // prettier-ignore
  ['a coupon for an amount', [[80, 2]], coupon('MJ', 20, 100), [160, 20, 140]],
  ['a coupon worth more than the order', [[20, 1]], coupon('LJ', 30), [20, 30, 0]],
  ['a coupon for a percentage', [[55.55, 1]], coupon('LZ', 0.8), [55.55, 11.11, 44.44]],
  // 8.415 is paid as 8.42. The discount and the amount due still add up to the price.
  ['a coupon that leaves half a fen', [[9.9, 1]], coupon('LZ', 0.85), [9.9, 1.48, 8.42]],
  ['a price that the vendor hasn’t sent', [[null, 1], [80, 1]], undefined, [NaN, 0, NaN]], // prettier-ignore
  ['no piece of what has no price', [[null, 0], [80, 1]], undefined, [80, 0, 80]], // prettier-ignore
  ['nothing chosen yet', [[80, 0]], coupon('MZ', 0.8, 100), [0, 0, 0]],
])('calculates the price and the discount of an order: %s', (_, lines, used, amounts) => {
  const products = lines.map(([realPrice, number]) => ({ realPrice, number: number! }))
  expect(Object.values(priceOf(products, used))).toEqual(amounts)
})

it.each([
  [coupon('MJ', 20, 100), 80, '该优惠券满100元可用'],
  [coupon('MJ', 20, 100), 100, undefined],
  [coupon('MZ', 0.8, 300), 299.99, '该优惠券满300元可用'],
  [coupon('LJ', 20, 100), 1, undefined],
  [coupon('LZ', 0.8), 0, undefined],
  [coupon('XX', 20), 500, '该优惠券不可使用'],
])('checks whether %o can be used for an order of %f yuan', (used, total, fault) => {
  expect(whyNotCoupon(used, total)).toBe(fault)
})

it.each([
  [coupon('MJ', 20, 100), '¥20', '优惠券满100可用'],
  [coupon('LJ', 10), '¥10', '优惠券立减10'],
  [coupon('LZ', 0.85), '折8.5', '优惠券8.5折券'],
  [coupon('MZ', 0.8, 300), '折8', '优惠券满300享8折'],
  [coupon('XX', 5), '通用券', '优惠券立减5'],
])('describes a coupon in the usual words: %o', (one, value, rule) => {
  const text = describeTicketCoupon(one)
  expect([text.unit + text.value, text.rule]).toEqual([value, rule])
})
