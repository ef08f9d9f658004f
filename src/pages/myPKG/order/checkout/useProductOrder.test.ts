import { defineComponent, nextTick } from 'vue'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { features } from '../../../../../sandbox/server'
import { answerFetch } from '../../../../../sandbox/server/testing'
import type { Product } from '@/components/shop/products'
import { open, relaunch } from '@/kit/nav'
import { startPages } from '@/kit/testing'
import { useProductOrder } from './useProductOrder'

const PAGE = '/pages/myPKG/order/order-pay'
let product: Product
let order: ReturnType<typeof useProductOrder>
const Host = defineComponent(() => {
  order = useProductOrder(product, { mchId: '801' })
  return () => ''
})
beforeAll(() => startPages({ [PAGE]: Host }))

const amountOff = (id: string, preferenceNum: number) => ({
  ...{ id, name: id, preferenceType: '0', preferenceNum, purchaseAbove: '0', couponType: 1 },
})
const days = ['2999-01-01', '2999-01-02', '2999-01-03']

beforeEach(async () => {
  sessionStorage.clear()
  localStorage.clear()
  answerFetch(
    features.post<unknown>('/product/hotel/queryCanUseDate', () =>
      days.map((canUseDate, index) => ({ canUseDate, currentPrice: `${100 + index}00` })),
    ),
    features.post<unknown>('/product/ticket/queryCanUseDate', () => [{ canUseDate: days[0], currentPrice: 5000 }]),
    features.post<unknown>('/product/couponActivity/queryUnUsedCouponByProductId', () => [
      amountOff('small', 100),
      amountOff('large', 300),
    ]),
  )
  await relaunch('/pages/home/main')
})

/** As odd as records are: numbers and flags may be texts. */
async function show(facts: object) {
  product = { id: '3013', name: '', skuList: [], authed: '1', currentPrice: '9900', ...facts } as unknown as Product
  await open(PAGE)
  await vi.waitFor(() => expect(order.isPriced.value).toBe(true))
}

it('adds up nights whose prices come as texts', async () => {
  await show({ businessTypeId: '4', calendarStockFirst: '1' })
  order.form.stay = [days[0]!, days[2]!]
  order.typedQuantity.value = 2
  expect([order.total.value, order.toPay.value]).toEqual([40_200, 40_200])
})

it('doesn’t ask for a time slot where its flag is the text "0"', async () => {
  await show({ businessTypeId: '1', appointType: '0' })
  expect(order.days.hasSlots).toBe(false)
})

it('uses the best coupon again after each change of the total', async () => {
  await show({ businessTypeId: '1', authed: 0 })
  // None, chosen by hand.
  order.form.coupon = { id: null, total: order.total.value }
  expect(order.toPay.value).toBe(9900)
  for (const quantity of [2, 1]) {
    order.typedQuantity.value = quantity
    await nextTick()
    expect([order.couponing.coupon.value?.id, order.toPay.value]).toEqual(['large', 9900 * quantity - 300])
  }
})
