import { expect, it } from 'vitest'
import { describeValue } from './vendorCoupons'

const coupon = { code: '', couponType: 'YH', descript: '', validDateType: '1' }

it.each([
  [{ discountType: 'LJ', discountNum: 20 }, '20元'],
  [{ discountType: 'MJ', discountNum: 20, discountPriceBegin: 100 }, '20元 满100元可用'],
  [{ discountType: 'MJ', discountNum: 20 }, '20元'],
  [{ discountType: 'LZ', discountNum: 0.85 }, '8.5折'],
  [{ discountType: 'LZ', discountNum: '' }, ''],
  [{ discountType: 'MZ', discountNum: '0.9', discountPriceBegin: 200 }, '9折 满200元可用'],
  [{ discountType: 'LZ', discountNum: 0.57 }, '5.7折'],
  [{ discountType: '', discountNum: 5 }, '5元'],
  [{ couponType: 'RF', discountType: '', discountNum: 0.85 }, '8.5折'],
  [{ couponType: 'FWQ', couponTypeName: '下午茶', discountType: 'LJ', discountNum: 0 }, '下午茶'],
])('describes the value of a coupon with %j as %s', (facts, worth) => {
  const { value, unit, condition } = describeValue({ ...coupon, ...facts })
  expect([`${value}${unit}`, condition].filter(Boolean).join(' ')).toBe(worth)
})
