import { createPinia, setActivePinia } from 'pinia'
import { reactive, ref } from 'vue'
import { beforeEach, expect, it, vi } from 'vitest'
import { vendor } from '../../../../../sandbox/server'
import { answerFetch } from '../../../../../sandbox/server/testing'
import { noteOnline } from '@/kit/network'
import { setUpPage } from '@/kit/testing'
import { sleep } from '@/kit/turns'
import { layer } from '@/kit/ui'
import { useStore } from '@/store'
import type { MxUserInfo } from '@/store'
import type { TicketCoupon } from '../types'
import { line } from './testing'
import { useOrderCoupon } from './useOrderCoupon'
import type { CouponChoice } from './useOrderCoupon'

const coupon = (couponNo: string, discountPriceBegin: number): TicketCoupon => ({
  couponNo,
  couponCode: couponNo,
  couponName: couponNo,
  discountType: 'MJ',
  discountNum: 20,
  discountPriceBegin,
})
const [linked, other] = [coupon('linked', 100), coupon('other', 200)]

/** The draft of the unfinished order, which is kept from one page to the next. */
const form = reactive<{ coupon: CouponChoice | null }>({ coupon: null })
const choice = ref({ products: [line({ realPrice: 80, number: 3 })] })

beforeEach(() => {
  setActivePinia(createPinia())
  useStore().setMxUserInfo({ memberId: '1' } as MxUserInfo)
  form.coupon = null
  choice.value = { products: [line({ realPrice: 80, number: 3 })] }
  layer.dialogs.length = 0
  layer.toast.value = undefined
  answerFetch(vendor.post<object>('/api/member/findCouponByUseParam.json', () => ({ retVal: [linked, other] })))
})

const shownMessage = () => layer.dialogs[0]?.options.content ?? layer.toast.value?.message

async function openOrder(key: number, link?: string) {
  const options = { isOpenTicketCoupon: 'T', isOpenTicketCouponUserToday: 'T', isOpenUseAnyCard: 'F' } as const
  const order = setUpPage(
    () => useOrderCoupon({ takesCoupons: true, suitCoupon: '' }, options, form, { date: ref(), choice }, link),
    key,
  )
  await vi.waitFor(() => expect(order.coupons.value).toHaveLength(2))
  return order
}

it.each<[string, TicketCoupon | undefined, string | undefined]>([
  ['a refusal', undefined, undefined],
  ['another coupon', other, 'other'],
])('prefers the link’s coupon to %s from an earlier visit, but not from this one', async (_, chosen, kept) => {
  const order = await openOrder(1, 'linked')
  expect(order.coupon.value?.couponNo).toBe('linked')
  if (chosen) order.choose(chosen)
  else order.chooseNone()
  expect(order.coupon.value?.couponNo).toBe(kept)
  const reloaded = await openOrder(1, 'linked')
  expect(reloaded.coupon.value?.couponNo).toBe(kept)
  const anew = await openOrder(2, 'linked')
  expect(anew.coupon.value?.couponNo).toBe('linked')
  const withoutLink = await openOrder(3)
  expect(withoutLink.coupon.value?.couponNo).toBe(kept)
})

it('doesn’t give the date as the reason if the chosen coupon was used for another order', async () => {
  const order = await openOrder(1)
  order.choose(other)
  answerFetch(vendor.post<object>('/api/member/findCouponByUseParam.json', () => ({ retVal: [linked] })))
  await order.load()
  await vi.waitFor(() => expect(shownMessage()).toBe('所选优惠券已不可用，已取消使用'))
})

it('keeps a coupon that couldn’t be reloaded on the form while the order uses it up', async () => {
  const order = await openOrder(1)
  order.choose(other)
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('offline')))
  await order.load()
  const sent = answerFetch(vendor.post<object>('/api/member/findCouponByUseParam.json', () => ({ retVal: [linked] })))
  noteOnline()
  await sleep(100)
  expect([sent.length, order.coupon.value?.couponNo]).toEqual([0, 'other'])
})

it('says why a chosen coupon is dropped, and uses the link’s coupon again once the order is large enough', async () => {
  const order = await openOrder(1, 'linked')
  order.choose(linked)
  choice.value = { products: [line({ realPrice: 80, number: 1 })] }
  await vi.waitFor(() => expect(form.coupon).toBeNull())
  expect(shownMessage()).toBe('该优惠券满100元可用，已取消使用')
  expect(order.coupon.value).toBeUndefined()
  choice.value = { products: [line({ realPrice: 80, number: 2 })] }
  expect(order.coupon.value?.couponNo).toBe('linked')
})
