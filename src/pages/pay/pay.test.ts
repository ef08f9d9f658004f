import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import type { Call } from '../../../sandbox/server/calls'
import type { Fault } from '../../../sandbox/server/faults'
import { faults } from '../../../sandbox/server/faults'
import { signIn, userRecord, vendor, visitors, web } from '../../../sandbox/server'
import { resetState } from '../../../sandbox/server/state'
import { answerFetch, duringNextCall } from '../../../sandbox/server/testing'
import ticketOrders from '../../../sandbox/ticketOrders'
import { pay as payElsewhere } from '../../../sandbox/tickets/orders'
import { placeTickets } from '../../../sandbox/tickets/testing'
import vendorPayments from '../../../sandbox/vendorPayments'
import { groupOf } from '../../../sandbox/vendorShop/groups'
import { findShopOrder } from '../../../sandbox/vendorShop/orders'
import { placeShopOrder } from '../../../sandbox/vendorShop/placing'
import vendorShopOrders from '../../../sandbox/vendorShopOrders'
import { back, open, relaunch } from '@/kit/nav'
import { button, setVisibility, shownUrl, startPages } from '@/kit/testing'
import { layer } from '@/kit/ui'
import type { ShopOrderRequest } from '@/pages/shopPKG/marlix/checkout/request'
import { keptOrder } from '@/pages/scenicPKG/marlixTicket/order/keptOrders'
import { mayBePaid, noteHandOver, notePayment } from '@/utils/orders/payment'
import { beginSession } from '@/utils/visitor/session'
import { needsRefund, toPayable } from '@/utils/marlix/vendorOrder'
import cashier from './marlix.vue'
import success from './pay-success.vue'

const asked = { orderNo: 'asked', hotelCode: 'H1' }
it.each([
  [
    'room',
    { crsNo: 'C1', rateSum: 300, payRate: 280, concessionaryPrice: 20 },
    { number: 'C1', total: 300, due: 280, discount: 20 },
  ],
  // `createDatetime` is in the destination's time zone.
  [
    'shop',
    { id: 7, orderNo: 'S1', createDatetime: '2025-05-01 10:00:00', payOvertime: 30, totalPrice: 9.9, actualPrice: 9.9 },
    { payNumber: 'S1', due: 9.9, deadline: Date.UTC(2025, 4, 1, 2, 30) },
  ],
  [
    'ticket',
    { mainOrderCode: 'T1', totalPrice: 79.9, couponValue: 20.2, leftTimeSeconds: 5, hotelCode: 'Z' },
    { number: 'T1', payNumber: 'asked', total: 100.1, discount: 20.2, due: 79.9, deadline: 6000, hotelCode: 'Z' },
  ],
  [
    'pack',
    { orderCode: 'P1', rateSum: 500, couponValue: 50, payRate: 500, leftTimeSeconds: 0 },
    { number: 'P1', total: 550, discount: 50, due: 500, deadline: 1000 },
  ],
  ['ticket', { totalPrice: '9.9', leftTimeSeconds: null }, { number: 'asked', due: '9.9', deadline: undefined }],
  // Without a price, the order isn't free.
  ['shop', { createDatetime: '2025-05-01 10:00:00' }, { deadline: undefined, total: undefined, due: undefined }],
  [
    'shop',
    { goodsPrice: 59.9, logisticsCost: '12.2', concessionaryPrice: 10, actualPrice: 62.1 },
    { total: 72.1, discount: 10, due: 62.1 },
  ],
  ['ticket', { paySta: 2 }, { paid: true, over: false }],
  ['room', { payStatus: '2' }, { paid: true }],
  ['ticket', { paySta: '9' }, { paid: false, over: true }],
  ['ticket', { paySta: '0', sta: 'X', leftTimeSeconds: 600 }, { paid: false, over: true }],
  ['pack', { paySta: '1' }, { paid: false, over: false }],
  ['pack', { paySta: '0', sta: 'X' }, { over: true }],
  ['pack', { paySta: '0', payRate: 300, shopCodeValue: '300' }, { paid: true }],
  ['pack', { paySta: '0', payRate: 360.1, shopCodeValue: '300' }, { paid: false }],
  ['room', { paySta: '0', sta: 'X' }, { over: true }],
  ['room', { paySta: '0', sta: 'R' }, { over: false }],
  ['shop', { orderStatus: '0' }, { over: true }],
  ['shop', { orderStatus: 2 }, { over: true }],
  ['shop', { orderStatus: '4' }, { over: true }],
  ['shop', { orderStatus: 1 }, { over: false }],
  ['shop', { paySta: '0', payTime: '2025-05-01' }, { paid: true }],
] as const)('converts a %s order for the cashier', (type, record, expected) => {
  expect(toPayable(type, record, asked, 1000)).toMatchObject(expected)
})

it.each([
  [{ paySta: '2' }, true],
  [{ shopCodeValue: 300 }, true],
  [{ shopCodeValue: 200 }, false],
  [{ shopCodeValue: 300, paySta: '5' }, false],
  [{ shopCodeValue: 300, sta: 'X' }, false],
  [{ payRate: 0 }, false],
])('decides whether a package has to be refunded: %j', (facts, expected) => {
  const record = { paySta: '0', sta: 'R', payRate: 300, ...facts }
  expect(needsRefund(toPayable('pack', record, asked, 1000))).toBe(expected)
})

it.each([
  [{ state: '2' }, true],
  [{ state: 1, groupEndTime: '2025-05-01 12:00:00' }, true],
  [{ state: '1', groupEndTime: '2025-05-01 12:00:01' }, false],
  [{ state: '1' }, false],
  [{ state: '3', groupEndTime: '2025-05-01 11:00:00' }, false],
  [undefined, false],
])('uses the vendor’s time to decide whether the group %j has failed', (entry, groupFailed) => {
  const record = { original: '15', serverTime: '2025-05-01 12:00:00' }
  expect(toPayable('shop', record, asked, Date.now(), entry && [entry])).toMatchObject({ groupFailed })
})

/* ---------- the cashier with the sandbox ---------- */

beforeAll(() => startPages({ '/pages/pay/marlix': cashier, '/pages/pay/pay-success': success }))
beforeEach(async () => {
  resetState()
  layer.toast.value = undefined
  answerFetch(...ticketOrders, ...vendorPayments)
  await relaunch('/pages/home/main')
  const visitor = visitors.value[0]!
  beginSession(userRecord(visitor, signIn('visitor', visitor)))
})

const waitFor = <T>(check: () => T) => vi.waitFor(check, 5000)
const dialog = (text: string) =>
  waitFor(() => {
    const found = layer.dialogs.find(({ options }) => `${options.title}${options.content}`.includes(text))
    expect(found).toBeDefined()
    return found!
  })
const fault = (path: string, kind: Fault['kind'], times = 1) => faults.value.push({ path, kind, times })
const shown = (text: string) => waitFor(() => expect(shownUrl()).toContain(text))

/** Opens the cashier for a new order, and returns the order. */
async function openCashier(secondsToPay = 900) {
  const order = placeTickets('SQGZ-M', 2)
  order.payUntil = Date.now() + secondsToPay * 1000
  await open('/pages/pay/marlix', { orderNo: order.record.mainOrderCode, type: 'ticket' })
  await waitFor(() => button('立即支付'))
  return order
}

it('takes only one payment if the button is tapped twice, and opens the success page', async () => {
  const { money, record } = await openCashier()
  button('立即支付').click()
  button('立即支付').click()
  const { answer } = await dialog('微信支付')
  answer(true)
  await shown('/pages/pay/pay-success?orderType=ticket')
  expect(money).toEqual([record.totalPrice])
})

it('takes no second payment while the vendor is still booking the first', async () => {
  const slow = web.post('sandbox/payment', () => null)
  answerFetch(...ticketOrders, ...vendorPayments.filter(({ path }) => path !== slow.path), slow)
  const { record } = await openCashier()
  button('立即支付').click()
  ;(await dialog('微信支付')).answer(true)
  await shown('/pages/pay/pay-success')
  await open('/pages/pay/marlix', { orderNo: record.mainOrderCode, type: 'ticket' })
  await shown('/pages/pay/pay-success')
  expect(record.paySta).toBe('0')
})

it('saves the codes for the gate as soon as the vendor knows of the payment', async () => {
  const sent = answerFetch(...ticketOrders)
  const { mainOrderCode: orderNo } = placeTickets('SQGZ-M', 2).record
  notePayment(orderNo)
  await open('/pages/pay/pay-success', { orderType: 'ticket', orderNo })
  // The vendor is asked again.
  await waitFor(() => expect(sent).toHaveLength(2))
  payElsewhere(orderNo)
  await waitFor(() => expect(keptOrder(orderNo)).toBeDefined())
})

it('tells the visitor if the order was cancelled while they were paying', async () => {
  const bank = web.post('sandbox/payment', () => null)
  answerFetch(...ticketOrders, ...vendorPayments.filter(({ path }) => path !== bank.path), bank)
  const { record } = await openCashier()
  button('立即支付').click()
  const paying = await dialog('微信支付')
  record.sta = 'X'
  paying.answer(true)
  await dialog('订单已取消，但您的款项已支付')
})

it('opens the success page as soon as the vendor knows of a payment that was made in a browser', async () => {
  const { record } = await openCashier()
  const choices = () => document.querySelectorAll<HTMLElement>('[role=radio]')
  await waitFor(() => expect(choices()).toHaveLength(3))
  choices()[2]!.click()
  button('立即支付').click()
  ;(await dialog('打开浏览器')).answer(true)
  await waitFor(() => expect(button('立即支付').disabled).toBe(false))
  payElsewhere(record.mainOrderCode)
  await shown('/pages/pay/pay-success')
})

/** The visitor pays, but the response is lost, and then the order fails to load. */
async function payUnheard() {
  fault('sandbox/payment', 'lost')
  await waitFor(() => expect(button('立即支付').disabled).toBe(false))
  button('立即支付').click()
  const paying = await dialog('微信支付')
  fault('api/hotel/queryOrder', 'failed')
  paying.answer(true)
  ;(await dialog('暂时无法确认是否支付成功')).answer(true)
  await waitFor(() => expect(button('立即支付').disabled).toBe(false))
}

it('says that a payment has failed only if the order is unpaid', async () => {
  const { money } = await openCashier()
  button('立即支付').click()
  ;(await dialog('微信支付')).answer(false)
  await waitFor(() => expect(layer.toast.value?.message).toBe('支付失败'))

  await payUnheard()
  button('立即支付').click()
  await shown('/pages/pay/pay-success')
  expect(money).toHaveLength(1)
})

it('asks before taking a second payment if the outcome of the first is unknown', async () => {
  const slow = web.post('sandbox/payment', () => null)
  answerFetch(...ticketOrders, ...vendorPayments.filter(({ path }) => path !== slow.path), slow)
  await openCashier()
  await payUnheard()
  button('立即支付').click()
  ;(await dialog('是否已经支付')).answer(false)
})

const placeGoods = (request: Pick<ShopOrderRequest, 'original' | 'totalPrice'> & Partial<ShopOrderRequest>) =>
  placeShopOrder(
    {
      listShopGoods: [{ goodsId: '84006', number: 1, groupNumber: 3, hotelGroupCode: '' }],
      hotelGroupId: 1,
      appid: '',
      channel: 'wechat',
      deliveryType: '2',
      scCouponNo: null,
      remark: '',
      contact: '13800001001',
      receiver: '林疏桐',
      ...request,
    },
    visitors.value[0]!,
  )
const groupOrder = { original: 15, groupGoodsId: '9301', totalPrice: 49 } as const

it.each([
  [{ original: 1, totalPrice: 59 } as const, 0],
  [groupOrder, 1],
])('cancels a failed payment only for a group buy: %j', async (request, times) => {
  const sent = answerFetch(...vendorShopOrders, ...vendorPayments)
  const { id } = placeGoods(request)
  await open('/pages/pay/marlix', { orderNo: id, type: 'shop' })
  await waitFor(() => button('立即支付'))
  button('立即支付').click()
  ;(await dialog('微信支付')).answer(false)
  await waitFor(() => expect(layer.toast.value?.message).toBe('支付失败'))
  await waitFor(() => expect(button('立即支付').disabled).toBe(false))
  const bodies = await Promise.all(sent.map((one) => one.clone().text()))
  expect(bodies.filter((body) => body.includes('cancelPay'))).toHaveLength(times)
})

it('takes no payment if the group has failed since, and tells the visitor', async () => {
  const sent = answerFetch(...vendorShopOrders, ...vendorPayments)
  const { id } = placeGoods(groupOrder)
  await open('/pages/pay/marlix', { orderNo: id, type: 'shop' })
  await waitFor(() => button('立即支付'))
  for (const one of groupOf(findShopOrder(id).record.orderNo)) one.state = '2'
  button('立即支付').click()
  await shown(`/pages/shopPKG/marlix/order?orderId=${id}`)
  expect(layer.toast.value?.message).toBe('拼团失败，订单无法支付')
  const bodies = await Promise.all(sent.map((one) => one.text()))
  expect(bodies.filter((body) => body.includes('api/shop/pay'))).toEqual([])
})

it('goes on counting down if the order fails to load when the visitor comes back', async () => {
  await openCashier(100)
  const secondsLeft = () => Number(/立即支付\(01:(\d\d)\)/.exec(document.body.textContent)?.[1])
  await waitFor(() => expect(secondsLeft()).toBeGreaterThan(0))
  await open('/pages/search/main')
  fault('api/hotel/queryOrder', 'failed')
  await back()
  const before = secondsLeft()
  await waitFor(() => expect(faults.value).toEqual([]))
  await waitFor(() => expect(secondsLeft()).toBeLessThan(before - 1))
})

it('leaves an order that was paid elsewhere even if it fails to load at first when the visitor comes back', async () => {
  const { record } = await openCashier()
  await open('/pages/search/main')
  payElsewhere(record.mainOrderCode)
  fault('api/hotel/queryOrder', 'failed')
  await back()
  await shown('/pages/pay/pay-success')
})

it('opens the success page once the visitor is back from a payment that the platform never reports', async () => {
  const { record } = await openCashier()
  button('立即支付').click()
  await dialog('微信支付')
  payElsewhere(record.mainOrderCode)
  setVisibility('hidden')
  setVisibility('visible')
  await shown('/pages/pay/pay-success')
})

it('cancels an order that wasn’t paid in time, but not during a payment', async () => {
  const { record } = await openCashier(2)
  button('立即支付').click()
  const paying = await dialog('微信支付')
  await new Promise((resolve) => setTimeout(resolve, 2200))
  expect(shownUrl()).toContain('/pages/pay/marlix')
  paying.answer(false)
  await shown(`ticketOrderInfo?orderCode=${record.mainOrderCode}`)
  expect(record.sta).toBe('X')
})

it.each([
  ['an order whose payment was declined', 0, '微信支付', 1],
  ['no order whose payment was opened in a browser', 2, '打开浏览器', 0],
  ['no order that was handed over before the page was reopened', 0, '微信支付', 0],
])('cancels %s, when the time to pay runs out', async (what, way, asks, cancelled) => {
  const order = await openCashier(3)
  const { record } = order
  const choices = () => document.querySelectorAll<HTMLElement>('[role=radio]')
  await waitFor(() => expect(choices()).toHaveLength(3))
  choices()[way]!.click()
  button('立即支付').click()
  const asked = await dialog(asks)
  if (what.includes('reopened')) noteHandOver(record.mainOrderCode)
  // Here the vendor doesn't cancel overdue orders itself, but leaves that to the cashier.
  order.payUntil = Infinity
  const late = vendor.post<object>('/api/hotel/queryOrder.json', () => ({ ...record, sta: 'R', leftTimeSeconds: 0 }))
  const sent = answerFetch(late, ...vendorPayments, ...ticketOrders.filter(({ path }) => path !== late.path))
  asked.answer(way > 0)
  await shown(`ticketOrderInfo?orderCode=${record.mainOrderCode}`)
  const bodies = await Promise.all(sent.map((request) => request.text()))
  expect(bodies.filter((body) => body.includes('cancelOrder'))).toHaveLength(cancelled)
})

it('asks a visitor who went to pay in a browser whether they have paid, before it cancels the order', async () => {
  const { record } = await openCashier()
  noteHandOver(record.mainOrderCode)
  for (const [isUnpaid, sta] of [
    [false, 'R'],
    [true, 'X'],
  ] as const) {
    await waitFor(() => expect(button('取消订单').disabled).toBe(false))
    button('取消订单').click()
    ;(await dialog('确定取消订单吗')).answer(true)
    ;(await dialog('是否已经支付')).answer(isUnpaid)
    await waitFor(() => expect(record.sta).toBe(sta))
  }
})

it('doesn’t cancel an order that was paid elsewhere before its time ran out', async () => {
  const { record, money } = await openCashier(2)
  payElsewhere(record.mainOrderCode)
  await shown('/pages/pay/pay-success')
  expect([record.sta, money]).toEqual(['R', [record.totalPrice]])
})

it('asks before it cancels an order, and never cancels a paid one', async () => {
  const first = await openCashier()
  button('取消订单').click()
  ;(await dialog('确定取消订单吗')).answer(true)
  await shown('ticketOrderInfo')
  expect(first.record.sta).toBe('X')

  const second = await openCashier()
  payElsewhere(second.record.mainOrderCode)
  button('取消订单').click()
  ;(await dialog('确定取消订单吗')).answer(true)
  await shown(`ticketOrderInfo?orderCode=${second.record.mainOrderCode}`)
  expect(second.record.sta).toBe('R')
})

it('opens no refund over another page if the visitor leaves while cancelling an order paid elsewhere', async () => {
  const { record } = await openCashier()
  payElsewhere(record.mainOrderCode)
  button('取消订单').click()
  const asked = await dialog('确定取消订单吗')
  duringNextCall(() => open('/pages/search/main'))
  asked.answer(true)
  await waitFor(() => expect(layer.toast.value?.message).toBe('订单已支付，如需取消请申请退款'))
  expect([shownUrl(), record.sta]).toEqual(['/pages/search/main', 'R'])
})

/** Replaces the vendor's response to one call. */
function answerOddly(call: Call) {
  const others = [...ticketOrders, ...vendorPayments].filter(({ path }) => path !== call.path)
  return answerFetch(call, ...others)
}

it.each([[{}], [[]], [null], ['T1'], [{ resultInfo: [] }]])(
  'cancels nothing if the vendor responds with %j',
  async (answer) => {
    const sent = answerOddly(vendor.post<unknown>('/api/hotel/queryOrder.json', () => answer))
    await open('/pages/pay/marlix', { orderNo: 'T1', type: 'ticket' })
    await waitFor(() => expect(document.body.textContent).toContain('没有获取到支付参数'))
    expect(sent).toHaveLength(1)
  },
)

it('still takes a payment if the payment methods are malformed and the first attempt fails', async () => {
  answerOddly(vendor.get<object>('/api/pay/getPay.json', () => ({ payType: 'wechat_h5' })))
  const { money } = await openCashier()
  fault('api/pay/pay', 'failed')
  button('立即支付').click()
  await waitFor(() => expect(layer.toast.value?.message).toContain('网络不给力'))
  await waitFor(() => expect(button('立即支付').disabled).toBe(false))
  button('立即支付').click()
  ;(await dialog('微信支付')).answer(true)
  await shown('/pages/pay/pay-success')
  expect(money).toHaveLength(1)
})

it('offers no payment URL if the vendor hasn’t sent one', async () => {
  answerOddly(vendor.get('/api/pay/pay', () => null))
  await openCashier()
  const choices = () => document.querySelectorAll<HTMLElement>('[role=radio]')
  await waitFor(() => expect(choices()).toHaveLength(3))
  choices()[1]!.click()
  button('立即支付').click()
  await waitFor(() => expect(layer.toast.value?.message).toBe('暂时无法支付，请稍后再试'))
  expect(layer.dialogs).toHaveLength(0)
})

it.each([
  [true, '复制成功'],
  [false, '复制失败，请稍后再试'],
])('takes an order for possibly paid only if its payment URL was copied: %s', async (isCopied, message) => {
  const writeText = () => (isCopied ? Promise.resolve() : Promise.reject(new Error('Not allowed')))
  vi.spyOn(navigator, 'clipboard', 'get').mockReturnValue({ writeText } as never)
  const { record } = await openCashier()
  const choices = () => document.querySelectorAll<HTMLElement>('[role=radio]')
  await waitFor(() => expect(choices()).toHaveLength(3))
  choices()[1]!.click()
  button('立即支付').click()
  ;(await dialog('复制按钮')).answer(true)
  await waitFor(() => expect(button('立即支付').disabled).toBe(false))
  expect([mayBePaid(record.mainOrderCode), layer.toast.value?.message]).toEqual([isCopied, message])
})

it.each([
  [['wechat_h5'], '请在微信小程序中支付，或选择其他支付方式'],
  [[], '请在微信小程序中支付'],
])('suggests another way to pay in a browser only if the vendor offers one: %j', async (offered, message) => {
  const replaced = [
    vendor.get<object>('/api/pay/getPay.json', () => offered.map((payType) => ({ payType }))),
    vendor.get<string>('/api/pay/pay', () => '{}'),
  ]
  const paths = replaced.map(({ path }) => path)
  answerFetch(...replaced, ...[...ticketOrders, ...vendorPayments].filter(({ path }) => !paths.includes(path)))
  await openCashier()
  await waitFor(() => expect(document.querySelectorAll('[role=radio]')).toHaveLength(offered.length + 1))
  button('立即支付').click()
  await waitFor(() => expect(layer.toast.value?.message).toBe(message))
})

it('asks for no money if the visitor has left the cashier in the meantime', async () => {
  let begin!: (payment: string) => void
  const begun = new Promise<string>((resolve) => (begin = resolve))
  const sent = answerOddly(vendor.get<string>('/api/pay/pay', () => begun))
  await openCashier()
  button('立即支付').click()
  await waitFor(async () => expect(await sent[sent.length - 1]!.clone().text()).toContain('api/pay/pay'))
  await back()
  begin(JSON.stringify({ tryOut: { id: 'late', amount: 108 } }))
  await new Promise((resolve) => setTimeout(resolve, 300))
  expect(layer.dialogs).toHaveLength(0)
})
