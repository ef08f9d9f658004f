import { nextTick } from 'vue'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { signIn, userRecord, visitors } from '../../../../sandbox/server'
import { faults } from '../../../../sandbox/server/faults'
import { resetState } from '../../../../sandbox/server/state'
import { answerFetch } from '../../../../sandbox/server/testing'
import packages from '../../../../sandbox/packages'
import { findPackageOrder } from '../../../../sandbox/packages/orders'
import { findRoomOrder, refundRoom } from '../../../../sandbox/rooms/orders'
import rooms from '../../../../sandbox/rooms'
import vendorOrders from '../../../../sandbox/vendorOrders'
import { day, minutes } from '../../../../sandbox/world'
import { open, relaunch } from '@/kit/nav'
import { shownUrl, startPages } from '@/kit/testing'
import { layer } from '@/kit/ui'
import { keepPackage, keptPackage } from '@/pages/scenicPKG/marlixTicket/packages/order/keptPackages'
import { notePayment } from '@/utils/orders/payment'
import { beginSession } from '@/utils/visitor/session'
import type { RoomOrder } from '../records'
import DetailPage from './detail.vue'
import RefundPage from './refund.vue'
import { couponText, mealsOf, statusOf, totalText } from './texts'

const order = (facts: Partial<RoomOrder>) => facts as RoomOrder

it.each<[Partial<RoomOrder>, number | undefined]>([
  [{ sta: 'W', paySta: '0' }, 1],
  [{ sta: 'R', paySta: '2' }, 3],
  [{ sta: 'R', paySta: '4', orderStatus: '4' }, 4],
  [{ sta: 'W', paySta: '1' }, undefined],
  [{ sta: 'X', paySta: '8' }, 2],
  [{ sta: 'X', paySta: '2' }, 5],
  [{ sta: 'O', paySta: '2', commentSta: '0' }, 7],
  [{ sta: 'O', paySta: '2' }, 9],
  [{ sta: 'I', paySta: '2' }, 11],
])('finds the state of an order: %j', (facts, status) => expect(statusOf(order(facts))).toBe(status))

it('lists the breakfasts of a stay over the end of a month, and none for a cancelled one', () => {
  const stay = { breakfastNum: 2, arr: '2027-04-30 18:00:00', dep: '2027-05-02 12:00:00' }
  expect(mealsOf(order(stay)).map(({ name, value }) => `${name}${value}`)).toEqual([
    '04月30日无餐食',
    '05月01日2份早餐/间',
    '05月02日2份早餐/间',
  ])
  expect(mealsOf(order({ ...stay, sta: 'X' }))).toEqual([])
  expect(mealsOf(order({ ...stay, breakfastNum: '0' as never }))).toEqual([])
})

it('adds up what was paid, and counts the coupons of each kind', () => {
  const coupons = ['A', 'B', 'A'].map((couponCode) => ({ couponCode, descript: `券${couponCode}` }))
  expect(couponText(order({ couponList: coupons }))).toBe('券A*2、券B*1')
  expect(totalText(order({ rateSumAfterCoupon: 300, moneyDed: 20.1 }))).toBe('¥279.90')
  expect(totalText(order({ payType: 'SCORE', pointSum: 6800, rateSumAfterCoupon: 68 }))).toBe('6800')
})

/* ---------- the pages ---------- */

const DETAIL = '/pages/hotelPKG/order/detail'
const REFUND = '/pages/hotelPKG/order/refund'
beforeAll(() => startPages({ [DETAIL]: DetailPage, [REFUND]: RefundPage }))
beforeEach(async () => {
  resetState()
  sessionStorage.clear()
  localStorage.clear()
  await relaunch('/pages/home/main')
  const visitor = visitors.value[0]!
  beginSession(userRecord(visitor, signIn('visitor', visitor)))
})

const UNPAID = 'MR20001012'
const PAID = 'MR20001011'
const PACKAGE = 'MP20001002'
const head = () => document.querySelector('[role=status] h1')?.textContent
const tap = (text: string) =>
  [...document.querySelectorAll<HTMLElement>('button, .van-radio')]
    .filter((one) => one.textContent?.trim() === text)
    .at(-1)!
    .click()

/** Opens an unpaid order whose time to pay has run out. */
async function openLate(): Promise<RoomOrder> {
  answerFetch(...rooms, ...vendorOrders)
  const { record } = findRoomOrder(UNPAID)
  // The vendor waits a minute longer than the app.
  record.createDatetime = minutes(-60.5)
  await open(DETAIL, { orderNo: UNPAID })
  await vi.waitFor(() => expect(head()).toBeTruthy())
  return record
}

it('cancels an order when the time to pay has run out, and shows it as cancelled', async () => {
  const record = await openLate()
  await vi.waitFor(() => expect(head()).toBe('已取消'))
  expect(record.sta).toBe('X')
})

it('does not cancel an order whose payment is still being booked', async () => {
  notePayment(UNPAID)
  const record = await openLate()
  await new Promise((resolve) => setTimeout(resolve, 100))
  expect([record.sta, head()]).toEqual(['R', '支付确认中'])
})

it.each([
  ['', 0],
  [', and the order couldn’t be loaded before', 1],
])('requests a refund only once, even if the response was lost%s', async (_, times) => {
  answerFetch(...rooms, ...vendorOrders)
  await open(DETAIL, { orderNo: PAID })
  await vi.waitFor(() => expect(head()).toBe('待使用'))
  if (times) faults.value.push({ path: 'api/hotel/product/showOrder', kind: 'failed', times })
  tap('申请退款')
  await vi.waitFor(() => expect(document.querySelector('.refund')).toBeTruthy())
  tap('行程变更')
  faults.value.push({ path: 'api/hotel/cancel/orderRefundSubmit', kind: 'lost', times: 1 })
  await new Promise((resolve) => setTimeout(resolve, 50))
  tap('提交')
  tap('提交')
  await vi.waitFor(() => expect(shownUrl()).toContain(DETAIL), 4000)
  await vi.waitFor(() => expect(head()).toBe('退款中'))
  expect(findRoomOrder(PAID).money).toHaveLength(2)
})

it('recognises a refund that an earlier attempt has requested without getting a response', async () => {
  answerFetch(...rooms, ...vendorOrders)
  await open(REFUND, { orderNo: PAID, type: 'room' })
  refundRoom(findRoomOrder(PAID))
  tap('重单')
  await nextTick()
  tap('提交')
  await vi.waitFor(() => expect(shownUrl()).not.toContain(REFUND), 4000)
})

it('refunds a package only once, and only if the visitor agrees to the vendor’s fee', async () => {
  answerFetch(...rooms, ...packages, ...vendorOrders)
  const order = findPackageOrder(PACKAGE)
  order.date = day(1)
  keepPackage(order.record)
  /** Sends the form. `agreed` is the visitor's answer to the question about the fee. */
  async function send(agreed?: boolean) {
    await open(REFUND, { orderNo: PACKAGE, type: 'pack' })
    tap('重单')
    await nextTick()
    tap('提交')
    if (agreed === undefined) return
    await vi.waitFor(() => expect(layer.dialogs[0]?.options.title).toContain('扣除20%'))
    layer.dialogs[0]!.answer(agreed)
  }
  await send(false)
  await vi.waitFor(() => expect(layer.loadings).toHaveLength(0))
  expect([order.money.length, shownUrl()]).toEqual([1, expect.stringContaining(REFUND)])
  expect(keptPackage(PACKAGE)).toBeDefined()
  // The vendor refuses to refund an order again, so the second attempt must find the first refund.
  for (const agreed of [true, undefined]) {
    await relaunch('/pages/home/main')
    await send(agreed)
    await vi.waitFor(() => expect(shownUrl()).not.toContain(REFUND), 4000)
    expect(order.money).toEqual([order.money[0], -0.8 * order.money[0]!])
    // The code is no longer saved for a gate without a network.
    expect(keptPackage(PACKAGE)).toBeUndefined()
  }
})
