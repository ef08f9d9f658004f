import { defineComponent, h, ref } from 'vue'
import type { Component } from 'vue'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { open, relaunch } from '@/kit/nav'
import { shownUrl, startPages } from '@/kit/testing'
import CouponList from './CouponList.vue'
import { describeCoupon } from './platformCoupons'
import type { PlatformCoupon } from './platformCoupons'

const coupon = (facts: Partial<PlatformCoupon>): PlatformCoupon => ({
  id: '1',
  name: '满减券',
  preferenceType: '0',
  preferenceNum: 1050,
  purchaseAbove: 10000,
  useStartTime: '2026-05-01 08:00:00',
  useEndTime: '2026-05-31 20:30:00',
  status: '1',
  couponActivityId: '77',
  ...facts,
})

it.each([
  [{}, { amount: 10.5, condition: '满100可用', validity: '有效期至2026-05-31 20:30' }],
  [
    { purchaseAbove: '0', preferenceType: 1 },
    { amount: undefined, free: true, condition: '任意金额可用' },
  ],
  [
    { preferenceNum: null, useEndTime: null },
    { amount: undefined, validity: '' },
  ],
  [{ status: 0, validTimeType: '1', useTimePeriod: 7 }, { validity: '领取后7天内可用' }],
  [{ validTimeType: 1, useTimePeriod: 7 }, { validity: '有效期至2026-05-31 20:30' }],
  [{ useStartTime: '2026-05-01 08:00:01' }, { validity: '2026-05-01 08:00后可使用' }],
])('describes a coupon with %j as %j', (facts, text) => {
  // Eight in the morning at the destination.
  vi.useFakeTimers({ now: Date.UTC(2026, 4, 1, 0, 0, 0) })
  expect(describeCoupon(coupon(facts))).toMatchObject(text)
  vi.useRealTimers()
})

let props: object
const Page = defineComponent(() => () => h(CouponList as Component, { ...props }))
beforeAll(() => startPages({ '/pages/shop/main': Page }))
beforeEach(() => relaunch('/pages/home/main'))
const buttons = () => [...document.querySelectorAll<HTMLElement>('.coupon-list button')]
const cards = () => [...document.querySelectorAll<HTMLElement>('.coupon-list li')]

it('chooses one coupon for an order, and none after a second tap on it', async () => {
  const list = [coupon({}), coupon({ id: '2' }), coupon({ id: '3', status: '-1' })]
  const active = ref<PlatformCoupon | null>(coupon({ id: 'gone' }))
  const report = (chosen: PlatformCoupon | null) => (active.value = chosen)
  props = {
    list,
    environment: 'order',
    get active() {
      return active.value
    },
    'onUpdate:active': report,
  }
  await open('/pages/shop/main')
  expect(active.value).toBe(null)
  buttons()[1]!.click()
  expect(active.value?.id).toBe('2')
  await vi.waitFor(() => expect(buttons()[1]!.getAttribute('aria-checked')).toBe('true'))
  cards()[2]!.click()
  expect(active.value?.id).toBe('2')
  buttons()[1]!.click()
  expect(active.value).toBe(null)
  expect(shownUrl()).toBe('/pages/shop/main')
})

it.each([
  ['a card', {}, {}, '/pages/couponPKG/promoCode/main?id=77&isReceive=true'],
  ['the card of a discount', { couponType: 2 }, {}, '/pages/shop/main'],
  ['a card without details', {}, { allowDetail: false }, '/pages/shop/main'],
  ['the “use” button', {}, { environment: 'package' }, '/pages/couponPKG/couponPackage/coupon-goods?id=77'],
  ['the “receive” button', { status: '0' }, {}, '/pages/shop/main'],
])('opens the right page, if any, after a tap on %s', async (_, facts, more, url) => {
  props = { list: [coupon(facts)], isReceive: true, ...more }
  await open('/pages/shop/main')
  ;(buttons()[0] ?? cards()[0]!).click()
  expect(shownUrl()).toBe(url)
})
