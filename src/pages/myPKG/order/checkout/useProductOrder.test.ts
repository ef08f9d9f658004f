import { defineComponent, h, nextTick } from 'vue'
import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import contacts from '../../../../../sandbox/contacts'
import { features } from '../../../../../sandbox/server'
import { answerFetch } from '../../../../../sandbox/server/testing'
import type { Product } from '@/components/shop/products'
import { open, relaunch } from '@/kit/nav'
import { noteOnline } from '@/kit/network'
import { usePage } from '@/kit/page'
import { startPages } from '@/kit/testing'
import { sleep } from '@/kit/turns'
import { layer } from '@/kit/ui'
import { addDays, destinationDate, destinationTime, followDay } from '@/utils/dates'
import DayChoice from './components/DayChoice.vue'
import { useProductOrder } from './useProductOrder'

const PAGE = '/pages/myPKG/order/order-pay'
let product: Product
let order: ReturnType<typeof useProductOrder>
const Host = defineComponent(() => {
  order = useProductOrder(product, { mchId: '801', ...usePage().options })
  return () => order.days.choosesDay && h(DayChoice, { title: '', choosing: order.days })
})
beforeAll(() => startPages({ [PAGE]: Host }))

const amountOff = (id: string, preferenceNum: number) => ({
  id,
  name: id,
  preferenceType: '0',
  preferenceNum,
  purchaseAbove: '0',
  couponType: 1,
})
let days: string[]

beforeEach(async () => {
  sessionStorage.clear()
  localStorage.clear()
  days = ['2999-01-01', '2999-01-02', '2999-01-03']
  answerFetch(
    ...contacts,
    features.post<unknown>('/product/hotel/queryCanUseDate', () =>
      days.map((canUseDate, index) => ({ canUseDate, currentPrice: `${100 + index}00` })),
    ),
    features.post<unknown>('/product/ticket/queryCanUseDate', () =>
      days.map((canUseDate) => ({ canUseDate, currentPrice: 5000 })),
    ),
    features.post<unknown>('/product/ticket/queryTicketSurplusStock', () => [
      { sessionId: '1', beginTime: '21:00:00', endTime: '21:30:00', surplusNum: 9 },
      { sessionId: '2', beginTime: '22:00:00', endTime: '22:30:00', surplusNum: 0 },
    ]),
    features.post<unknown>('/product/couponActivity/queryUnUsedCouponByProductId', () => [
      amountOff('small', 100),
      amountOff('large', 300),
    ]),
  )
  await relaunch('/pages/home/main')
})

afterEach(() => void vi.useRealTimers())

/** Opens the checkout of a product. As in real records, numbers and flags may be strings. */
async function show(facts: object, query = {}) {
  product = { id: '3013', name: '', skuList: [], authed: '1', currentPrice: '9900', ...facts } as unknown as Product
  await open(PAGE, query)
  await vi.waitFor(() => expect(order.isPriced.value).toBe(true))
}

it('adds up the prices of nights if they are strings', async () => {
  await show({ businessTypeId: '4', calendarStockFirst: '1' })
  order.form.stay = [days[0]!, days[2]!]
  order.typedQuantity.value = 2
  expect([order.total.value, order.toPay.value]).toEqual([40_200, 40_200])
})

it('doesn’t ask for a time slot if its flag is the string "0"', async () => {
  await show({ businessTypeId: '1', appointType: '0' })
  expect(order.days.hasSlots).toBe(false)
})

it('uses the best coupon again after each change of the total', async () => {
  await show({ businessTypeId: '1', authed: 0 })
  // The visitor has chosen to use no coupon.
  order.form.coupon = { id: null, total: order.total.value }
  expect(order.toPay.value).toBe(9900)
  for (const quantity of [2, 1]) {
    order.typedQuantity.value = quantity
    await nextTick()
    expect([order.couponing.coupon.value?.id, order.toPay.value]).toEqual(['large', 9900 * quantity - 300])
  }
})

it('keeps a coupon that couldn’t be reloaded on the form while the order uses it up', async () => {
  await show({ businessTypeId: '1', authed: 0 })
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('offline')))
  await order.couponing.load()
  const sent = answerFetch(features.post<unknown>('/product/couponActivity/queryUnUsedCouponByProductId', () => []))
  noteOnline()
  await sleep(100)
  expect([sent.length, order.couponing.coupon.value?.id]).toEqual([0, 'large'])
})

it('removes the past day, says so, and relabels the others if the checkout stays open over midnight', async () => {
  const today = destinationDate()
  days = [0, 1, 2].map((later) => addDays(today, later))
  await show({ businessTypeId: '1' })
  const tiles = () => [...document.querySelectorAll('.choice-tiles [role=radio]')].map((tile) => tile.textContent)
  const tileOf = (day: string, note: string) => expect.stringMatching(`${day.slice(5)}.*${note}`)
  expect(tiles()).toEqual([tileOf(days[0]!, '今天'), tileOf(days[1]!, '明天'), tileOf(days[2]!, '后天')])

  vi.useFakeTimers({ now: Date.now() + 86_400_000, toFake: ['Date'] })
  followDay()
  await nextTick()
  expect(tiles().slice(0, 2)).toEqual([tileOf(days[1]!, '今天'), tileOf(days[2]!, '明天')])
  expect(order.days.date.value).toBe(days[1])
  expect(layer.dialogs[0]?.options.content).toBe('所选日期已过，请重新选择')
})

it.each([
  ['tomorrow if today’s last time with places is over', '21:45', {}, 1],
  ['today if a time is left', '21:15', {}, 0],
  ['the reserved day, although its times are over', '21:45', { date: destinationDate() }, 0],
])('suggests %s', async (_, time, query, later) => {
  const today = destinationDate()
  days = [today, addDays(today, 1)]
  vi.useFakeTimers({ now: destinationTime(`${today} ${time}`), toFake: ['Date'] })
  await show({ businessTypeId: '1', appointType: 1 }, query)
  await vi.waitFor(() => expect(order.days.slots.data.value).toBeDefined())
  await nextTick()
  expect(order.days.date.value).toBe(days[later])
})

it('suggests the reserved day, whatever was chosen on an earlier visit, and says each time if it isn’t on offer', async () => {
  const ticket = { businessTypeId: '1' }
  await show(ticket)
  order.days.chooseDate(days[1]!)
  await nextTick()
  await show(ticket, { date: days[2] })
  expect(order.days.date.value).toBe(days[2])

  for (const visit of ['first', 'second']) {
    layer.toast.value = undefined
    await show(ticket, { date: '2999-02-01' })
    expect(layer.toast.value, visit).toMatchObject({ message: '所选日期已订完，请重新选择' })
    expect([order.days.date.value, order.draft.restored.value]).toEqual([days[0], false])
  }
})
