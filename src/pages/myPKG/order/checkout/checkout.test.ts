import { expect, it } from 'vitest'
import type { PlatformCoupon } from '@/components/coupons/platformCoupons'
import type { Product } from '@/components/shop/products'
import { bestCoupon, reductionOf } from './amounts'
import { roomSpecs, validity } from './productFacts'
import { daysFrom, nightsOf } from './stay'

const coupon = (id: string, preferenceNum: number, facts: Partial<PlatformCoupon> = {}): PlatformCoupon => ({
  id,
  name: id,
  preferenceType: '0',
  preferenceNum,
  purchaseAbove: '0',
  couponType: 1,
  ...facts,
})
const free = coupon('free', 0, { preferenceType: 1 })

it.each<[string, PlatformCoupon[], string | undefined]>([
  ['the largest', [coupon('a', 500), coupon('b', 600, { couponType: 2 })], 'b'],
  ['a plain one among equal ones', [coupon('a', 500, { couponType: '2' }), coupon('b', 500)], 'b'],
  ['the first among equal ones of the same kind', [coupon('a', 500), coupon('b', 500)], 'a'],
  ['a free piece rather than any amount', [coupon('a', 99_900), free], 'free'],
  ['one whose minimum is just reached', [coupon('a', 500, { purchaseAbove: '3000' })], 'a'],
  ['none with a higher minimum', [coupon('a', 500, { purchaseAbove: 3001 })], undefined],
  ['none that isn’t valid yet', [coupon('a', 500, { useStartTime: '2999-01-01 00:00:00' })], undefined],
  ['none of an unknown kind', [coupon('a', 500, { preferenceType: '7' })], undefined],
])('chooses the best coupon for an order of 30 yuan: %s', (_, coupons, expected) => {
  expect(bestCoupon(coupons, 3000)?.id).toBe(expected)
})

it('makes only one piece free, however many are bought', () => {
  expect([reductionOf(free, 1000), reductionOf(coupon('a', 500), 1000), reductionOf(undefined, 1000)]).toEqual([
    1000, 500, 0,
  ])
})

it('lets a stay end on the first day without a room', () => {
  const nights = ['2026-12-30', '2026-12-31', '2027-01-02']
  expect(daysFrom(nights, '2026-12-30')).toEqual(['2026-12-30', '2026-12-31', '2027-01-01'])
  // An earlier arrival can still be tapped.
  expect(daysFrom(nights, '2027-01-02')).toEqual([...nights, '2027-01-03'])
  expect(nightsOf('2026-12-30', '2027-01-01')).toEqual(nights.slice(0, 2))
})

it.each<[Partial<Product>, string]>([
  [
    { validityType: 0, validityBeginTime: '2026-01-01 00:00:00', validityEndTime: '2026-06-30 23:59:59' },
    '2026-01-01至2026-06-30',
  ],
  [{ validityType: 1, validityDays: 1 }, '2026-12-31至2026-12-31'],
  [{ validityType: 1, validityDays: 2 }, '2026-12-31至2027-01-01'],
  [{ validityType: 2 }, '2026-12-31'],
])('describes how long %o is valid', (product, expected) => {
  expect(validity(product as Product, '2026-12-31')).toBe(expected)
})

it('describes a room by its type and what it includes', () => {
  const room = (roomInfo: Product['roomInfo']) => roomSpecs({ roomInfo } as Product)
  expect([room({ houseType: 1, inAir: 1, inWifi: 0, inBreakfast: 1 }), room(null)]).toEqual([
    '标准间 | 空调 | 含早餐',
    '',
  ])
})
