import { defineComponent } from 'vue'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { open, pressBack, relaunch } from '@/kit/nav'
import { shownUrl, startPages } from '@/kit/testing'
import { layer } from '@/kit/ui'
import { signIn, userRecord, vendor, visitors } from '../../../sandbox/server'
import { faults } from '../../../sandbox/server/faults'
import { resetState } from '../../../sandbox/server/state'
import { answerFetch, duringNextCall } from '../../../sandbox/server/testing'
import ticketOrders from '../../../sandbox/ticketOrders'
import { pay } from '../../../sandbox/tickets/orders'
import { placeTickets } from '../../../sandbox/tickets/testing'
import { $jumpMp } from '../globalMethods/miniProgram'
import { noteHandOver, notePayment } from '../orders/payment'
import { beginSession } from '../visitor/session'
import { statusFormat } from './orders'
import { useMxOrderActions } from './useMxOrderActions'
import type { MxOrder } from './useMxOrderActions'
import type { VendorOrderRecord } from './vendorOrder'

vi.mock('../globalMethods/miniProgram')

it.each([
  [{ orderStatus: '1' }, '待付款'],
  [{ orderStatus: 3, deliveryType: '1' }, '待使用'],
  [{ orderStatus: 3, deliveryType: '1', channel: 'shop' }, '待发货'],
  [{ orderStatus: 3, channel: 'shop' }, '待使用'],
  [{ orderStatus: '6' }, '已过期'],
  [{ orderStatus: '6', channel: 'shop' }, '待收货'],
  [{ orderStatus: 10 }, ''],
  [{}, ''],
] as const)('names the status of an order: %j', (order, text) => expect(statusFormat(order)).toBe(text))

let actions: ReturnType<typeof useMxOrderActions>
const Host = defineComponent(() => {
  actions = useMxOrderActions()
  return () => ''
})
const LIST = '/pages/myPKG/order/marlix'
beforeAll(() => startPages({ [LIST]: Host }))
beforeEach(async () => {
  resetState()
  vi.mocked($jumpMp).mockReset()
  layer.toast.value = undefined
  await relaunch('/pages/home/main')
  const visitor = visitors.value[0]!
  beginSession(userRecord(visitor, signIn('visitor', visitor)))
  await open(LIST)
})

const waitFor = <T>(check: () => T) => vi.waitFor(check, 3000)
const shownMessage = () => layer.toast.value?.message
const done = vi.fn()
beforeEach(() => done.mockReset())

/** Cancels an order. Calls `meanwhile` while the dialog is open, and then confirms it. */
async function cancel(order: MxOrder, meanwhile = () => {}) {
  const cancelled = actions.$$cancelOrder(order, done)
  const { answer } = await waitFor(() => {
    expect(layer.dialogs).toHaveLength(1)
    return layer.dialogs[0]!
  })
  meanwhile()
  answer(true)
  await cancelled
}

function placeTicket() {
  answerFetch(...ticketOrders)
  const { record } = placeTickets('SQGZ-M', 2)
  return { record, order: { channel: 'ticket', orderNo: record.mainOrderCode, paySta: '0' } as const }
}

it('cancels an unpaid order even if the response is lost', async () => {
  const { record, order } = placeTicket()
  await cancel(order, () => void faults.value.push({ path: 'api/hotel/cancelOrder', kind: 'lost', times: 1 }))
  expect([record.sta, shownMessage()]).toEqual(['X', '已发起订单取消，后台审核中，请耐心等待'])
  expect(done).toHaveBeenCalledOnce()
})

it('blocks “back” until the order is cancelled, so that the list below shows the outcome', async () => {
  const { record, order } = placeTicket()
  const urls: unknown[] = []
  const goBack = () => urls.push(pressBack() && shownUrl())
  await cancel(order, () =>
    duringNextCall(async () => {
      goBack()
      duringNextCall(goBack)
    }),
  )
  expect([urls, record.sta]).toEqual([[LIST, LIST], 'X'])
})

it('opens only one dialog, however often the visitor taps', async () => {
  const { record, order } = placeTicket()
  const taps = [actions.$$cancelOrder(order, done), actions.$$cancelOrder(order, done)]
  await waitFor(() => expect(layer.dialogs).toHaveLength(1))
  layer.dialogs[0]!.answer(false)
  await Promise.all(taps)
  expect([layer.dialogs, record.sta]).toEqual([[], 'R'])
  // A visitor who has declined is asked again.
  await cancel(order)
  expect(record.sta).toBe('X')
})

it('opens the refund if the order is paid while the dialog is open', async () => {
  const { record, order } = placeTicket()
  await cancel(order, () => pay(record.mainOrderCode))
  expect(record.sta).toBe('R')
  await waitFor(() => expect(shownUrl()).toContain(`ticketOrderInfo?orderCode=${record.mainOrderCode}`))
})

it.each<[string, (order: MxOrder) => Promise<void>]>([
  ['paying', (order) => actions.$$toPay(order)],
  ['cancelling', (order) => cancel(order)],
  ['reviewing', (order) => actions.$$goCommen(order)!],
])('opens no page if the visitor has left while %s an order that was paid elsewhere', async (_, act) => {
  const { record, order } = placeTicket()
  noteHandOver(record.mainOrderCode)
  pay(record.mainOrderCode)
  duringNextCall(() => open('/pages/search/main'))
  await act(order)
  await new Promise((resolve) => setTimeout(resolve, 50))
  expect([shownUrl(), record.sta]).toEqual(['/pages/search/main', 'R'])
})

it('goes on cancelling if the visitor leaves, without an overlay on their new page', async () => {
  const { record, order } = placeTicket()
  duringNextCall(() => open('/pages/search/main'))
  const overlay = vi.spyOn(layer.loadings, 'push')
  await cancel(order)
  expect(record.sta).toBe('X')
  const pages = overlay.mock.calls.map(([shown]) => `/${shown?.page?.page.route}`)
  expect(pages).toEqual([LIST, LIST])
})

it('neither cancels nor pays while a payment is being booked', async () => {
  const { record, order } = placeTicket()
  notePayment(record.mainOrderCode)
  await cancel(order)
  await actions.$$cancelOrderNew(order, done)
  await actions.$$toPay(order)
  expect([record.sta, shownMessage()]).toEqual(['R', '支付结果确认中，请稍后再试'])
  expect($jumpMp).not.toHaveBeenCalled()
  expect(done).not.toHaveBeenCalled()
})

/** Replies to the dialog that asks whether an order was paid at the cashier in another app. */
async function answerWhetherPaid(isUnpaid: boolean) {
  const question = await waitFor(() => {
    const found = layer.dialogs.find(({ options }) => options.confirmText === '未支付')
    expect(found).toBeDefined()
    return found!
  })
  question.answer(isUnpaid)
}

it('asks whether an order was paid at the cashier in another app before paying or cancelling it', async () => {
  const { record, order } = placeTicket()
  noteHandOver(record.mainOrderCode)
  for (const [isUnpaid, times] of [
    [false, 0],
    [true, 1],
  ] as const) {
    const paying = actions.$$toPay(order)
    await answerWhetherPaid(isUnpaid)
    await paying
    expect($jumpMp).toHaveBeenCalledTimes(times)
  }
  for (const [isUnpaid, sta] of [
    [false, 'R'],
    [true, 'X'],
  ] as const) {
    const cancelling = cancel(order)
    await answerWhetherPaid(isUnpaid)
    await cancelling
    expect(record.sta).toBe(sta)
  }
})

it("doesn't ask if the order already shows that it was paid in another app", async () => {
  const { record, order } = placeTicket()
  noteHandOver(record.mainOrderCode)
  pay(record.mainOrderCode)
  await actions.$$toPay(order, done)
  expect([done.mock.calls.length, shownMessage(), vi.mocked($jumpMp).mock.calls]).toEqual([1, '订单状态已更新', []])
})

const minutesAgo = (minutes: number) =>
  new Date(Date.now() + 8 * 3_600_000 - minutes * 60_000).toISOString().slice(0, 19).replace('T', ' ')

it.each<[string, VendorOrderRecord, number]>([
  ['late', { paySta: '0', createDatetime: minutesAgo(31), prepayHoldTimeMax: 30 }, 1],
  ['still in time', { paySta: '0', createDatetime: minutesAgo(29), prepayHoldTimeMax: 30 }, 0],
  ['without a deadline', { paySta: '0', createDatetime: minutesAgo(999) }, 0],
  ['late but paid', { paySta: '2', createDatetime: minutesAgo(31), prepayHoldTimeMax: 30 }, 0],
])('cancels a room automatically only if it is overdue and unpaid: %s', async (_, record, times) => {
  const cancelled: object[] = []
  answerFetch(
    vendor.get<VendorOrderRecord>('/api/hotel/product/showOrder', () => ({ sta: 'R', crsNo: 'C1', ...record })),
    vendor.post<null, object>('/api/hotel/product/cancelOrderNew.json', ({ params }) => {
      cancelled.push(params)
      return null
    }),
  )
  await actions.$$cancelOrderNew({ channel: 'room', crsNo: 'C1', hotelCode: 'H1', hotelGroupCode: 'G1' }, done)
  expect(cancelled).toHaveLength(times)
  if (times) {
    const sent = { cancelOrderInfoRQ: { mxRsvNo: 'C1', forceCancel: true }, srcHotelGroupCode: 'G1', hotelCode: 'H1' }
    expect(cancelled[0]).toMatchObject(sent)
  }
})

it("doesn't cancel automatically while the visitor may be paying, at the cashier or in another app", async () => {
  const cancelled = vi.fn(() => null)
  const record = { sta: 'R', crsNo: 'C2', paySta: '0', createDatetime: minutesAgo(31), prepayHoldTimeMax: 30 }
  answerFetch(
    vendor.get<VendorOrderRecord>('/api/hotel/product/showOrder', () => record),
    vendor.post('/api/hotel/product/cancelOrderNew.json', cancelled),
  )
  const order: MxOrder = { channel: 'room', crsNo: 'C2', hotelCode: 'H1' }
  noteHandOver('C2')
  await actions.$$cancelOrderNew(order, done)
  await open('/pages/pay/marlix')
  await actions.$$cancelOrderNew({ ...order, crsNo: 'C3' }, done)
  expect(cancelled).not.toHaveBeenCalled()
})

it('pays for a shop order by its id, and then shows the order', async () => {
  await actions.$$toPay({ channel: 'shop', orderId: 7, orderNo: 'S1', hotelCode: 'H1' })
  expect(vi.mocked($jumpMp).mock.calls[0]![0]).toMatchObject({
    url: '/pages/pay/marlix?orderNo=7&hotelCode=H1&type=shop',
    orderdUrl: '/pages/shopPKG/marlix/order?orderId=7',
  })
})
