import { nextTick } from 'vue'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { signIn, userRecord, vendor, visitors } from '../../../../../sandbox/server'
import { faults } from '../../../../../sandbox/server/faults'
import { resetState } from '../../../../../sandbox/server/state'
import { answerFetch, duringNextCall } from '../../../../../sandbox/server/testing'
import ticketOrders from '../../../../../sandbox/ticketOrders'
import { pay } from '../../../../../sandbox/tickets/orders'
import type { StoredOrder } from '../../../../../sandbox/tickets/orders'
import { placeTickets } from '../../../../../sandbox/tickets/testing'
import tickets from '../../../../../sandbox/tickets'
import vendorOptions from '../../../../../sandbox/vendorOptions'
import { open, pressBack, relaunch } from '@/kit/nav'
import { noteOnline } from '@/kit/network'
import { shownUrl, startPages } from '@/kit/testing'
import { layer } from '@/kit/ui'
import { noteHandOver } from '@/utils/orders/payment'
import { beginSession } from '@/utils/visitor/session'
import ticketOrderInfo from '../ticketOrderInfo.vue'

/** Tests the page of an order with the sandbox, above all when requests fail. */

const route = '/pages/scenicPKG/marlixTicket/ticketOrderInfo'
beforeAll(() => startPages({ [route]: ticketOrderInfo }))
beforeEach(async () => {
  resetState()
  layer.toast.value = undefined
  answerFetch(...ticketOrders, ...tickets, ...vendorOptions)
  await relaunch('/pages/home/main')
  const visitor = visitors.value[0]!
  beginSession(userRecord(visitor, signIn('visitor', visitor)))
})

const waitFor = <T>(check: () => T) => vi.waitFor(check, 5000)
const seen = (text: string) => waitFor(() => expect(document.body.textContent).toContain(text))
const expectToast = (text: string) => waitFor(() => expect(layer.toast.value?.message).toBe(text))
/** The order reloads once the message has gone. Waits for the reload, so that it doesn't run into the next test. */
const reloaded = async () => {
  await waitFor(() => expect(layer.toast.value).toBeUndefined())
  await new Promise((resolve) => setTimeout(resolve, 100))
}
async function tap(text: string) {
  const find = () => [...document.querySelectorAll('button')].find((one) => one.textContent?.includes(text))
  await waitFor(() => expect(find()?.disabled).toBe(false))
  find()!.click()
}

const step = (way: 'plus' | 'minus', times = 1) => {
  const button = [...document.querySelectorAll<HTMLElement>(`.van-stepper__${way}`)].pop()!
  for (let taps = 0; taps < times; taps++) button.click()
}

/** Once this request is sent, the order can't be reloaded for the next `times`. */
function failFrom(path: string, times: number) {
  const ask = fetch
  vi.stubGlobal('fetch', (address: string, options: RequestInit) => {
    if (`${options.body}`.includes(path)) faults.value.push({ path: 'queryOrder', kind: 'failed', times })
    return ask(address, options)
  })
}

async function openOrder(order: StoredOrder, state: string) {
  await open(route, { orderCode: order.record.mainOrderCode })
  await seen(state)
  return order
}

async function openPaid(productCode: string, quantity: number) {
  const order = placeTickets(productCode, quantity)
  pay(order.record.mainOrderCode)
  return openOrder(order, '待使用')
}

it('refunds the chosen ticket only once, even if the response gets lost', async () => {
  const { record, money } = await openPaid('YYS-A', 3)
  await tap('申请退款')
  await tap('确认退款')
  await expectToast('请选择退款人或退款门票')
  await tap('游客2')
  await seen(`可退金额：¥${record.totalPrice / 3}`)
  faults.value = [{ path: 'ticketOrderReturn', kind: 'lost' }]
  await tap('确认退款')
  await tap('确认退款')
  // The result is shown, and the choice starts empty again.
  await expectToast('申请退款成功，已退1份')
  await tap('申请退款')
  await seen('当前最多可退2份')
  await tap('确认退款')
  await expectToast('请选择退款人或退款门票')
  expect(money).toEqual([record.totalPrice, -record.totalPrice / 3])
})

it('keeps the chosen tickets after a clear refusal, so that they can be sent again', async () => {
  const { money } = await openPaid('YYS-A', 3)
  await tap('申请退款')
  await tap('游客2')
  const calls = [...ticketOrders, ...tickets, ...vendorOptions]
  const no = vendor.post<object>('/api/hotel/cancel/ticketOrderReturn.json', () => ({
    resultCode: 1,
    resultMessage: '系统繁忙',
  }))
  answerFetch(no, ...calls.filter(({ path }) => path !== no.path))
  await tap('确认退款')
  await expectToast('系统繁忙')
  answerFetch(...calls)
  await new Promise((resolve) => setTimeout(resolve, 100))
  await tap('确认退款')
  await expectToast('申请退款成功')
  expect(money).toHaveLength(2)
  await reloaded()
})

it.each([
  ['as soon as it is known', async () => noteOnline()],
  [
    'if the visitor tries again',
    async () => {
      step('plus')
      await tap('确认退款')
    },
  ],
])('refunds nothing more if the outcome of a refund is unknown, and tells it %s', async (_, goOn) => {
  const { record, money } = await openPaid('SQGZ-Y', 3)
  await tap('申请退款')
  await seen(`可退金额：¥${record.totalPrice}`)
  step('minus')
  await seen(`可退金额：¥${(record.totalPrice / 3) * 2}`)
  faults.value = [{ path: 'ticketOrderReturn', kind: 'lost' }]
  failFrom('ticketOrderReturn', 2)
  await tap('确认退款')
  await expectToast('网络不给力，请稍后再试')
  await tap('确认退款')
  await expectToast('请选择退票数量')
  await goOn()
  await expectToast('申请退款成功，已退2份')
  expect(money).toHaveLength(2)
})

it('doesn’t mistake a ticket that was used at the gate for one whose refund has failed', async () => {
  const { record } = await openPaid('SQGZ-Y', 3)
  await tap('申请退款')
  await seen('可退金额')
  step('minus')
  faults.value = [{ path: 'ticketOrderReturn', kind: 'failed' }]
  await tap('确认退款')
  await expectToast('网络不给力，请稍后再试')
  await reloaded()
  Object.assign(record.ticketOrders![0]!, { alreadyCheckNum: 1 })
  await open(route, { orderCode: record.mainOrderCode })
  await pressBack()
  await seen('当前最多可退2份')
  expect(layer.toast.value).toBeUndefined()
})

it('blocks “back” during a refund, so that the same tickets can’t be sent again', async () => {
  const { money } = await openPaid('SQGZ-Y', 3)
  await tap('申请退款')
  await seen('当前最多可退3份')
  step('minus', 2)
  const ask = fetch
  vi.stubGlobal('fetch', async (address: string, options: RequestInit) => {
    if (`${options.body}`.includes('ticketOrderReturn')) {
      // The first "back" closes the sheet.
      pressBack()
      await nextTick()
      pressBack()
    }
    return ask(address, options)
  })
  await tap('确认退款')
  await expectToast('申请退款成功')
  expect([shownUrl()?.startsWith(route), money.length]).toEqual([true, 2])
  await reloaded()
})

it('shows what a partial refund pays after the vendor’s fee, also after an earlier partial refund', async () => {
  const { record, money } = await openPaid('LXXG-PA', 3)
  const price = record.totalPrice / 3
  for (const left of [2, 1]) {
    await tap('申请退款')
    await seen(`当前最多可退${left + 1}份`)
    if (left === 2) step('minus', 2)
    else step('plus')
    const promised = await waitFor(() => Number(/，退款([\d.]+)元/.exec(document.body.textContent!)![1]))
    expect(promised).toBeLessThan(price)
    await tap('确认退款')
    await expectToast('申请退款成功')
    await vi.waitFor(() => expect(money).toHaveLength(4 - left))
    expect(money[3 - left]).toBe(-promised)
    await reloaded()
  }
})

it('offers to refund single tickets even if the option for that was slow to load', async () => {
  faults.value = [{ path: 'getMultiSysOptionCommonForHigh', kind: 'failed', times: 9 }]
  await openPaid('YYS-A', 2)
  await tap('申请退款')
  await expectToast('网络不给力，请稍后再试')
  faults.value = []
  await tap('申请退款')
  await seen('请选择您要退票的对象')
})

it('names the current fee and asks before a full refund, unless the visitor has left the page', async () => {
  const order = placeTickets('LXXG-PA', 2)
  const { record, money } = order
  for (const line of record.ticketOrders!) line.isRefundPart = 'F'
  pay(record.mainOrderCode)
  faults.value = [{ path: 'cancelRuleRefund', kind: 'failed' }]
  await openOrder(order, '待使用')
  await waitFor(() => expect(faults.value).toEqual([]))

  faults.value = [{ path: 'cancelRuleRefund', kind: 'failed' }]
  await tap('申请退款')
  await expectToast('网络不给力，请稍后再试')
  await tap('申请退款')
  const question = await waitFor(() => {
    expect(layer.dialogs).toHaveLength(1)
    return layer.dialogs[0]!
  })
  expect(question.options.title).toMatch(/将扣除\d+%手续费/)
  question.answer(false)

  await new Promise((resolve) => setTimeout(resolve))
  duringNextCall(() => open('/pages/search/main'))
  await tap('申请退款')
  await waitFor(() => expect(shownUrl()).toBe('/pages/search/main'))
  await new Promise((resolve) => setTimeout(resolve, 100))
  expect([layer.dialogs, money]).toEqual([[], [record.totalPrice]])
})

it('shows the codes at a gate without a network, but no actions', async () => {
  const { record } = await openPaid('YYS-A', 1)
  expect(localStorage.getItem('keptTickets')).not.toContain(record.ticketOrders![0]!.credentials![0]!.certificateNo)
  await relaunch('/pages/home/main')
  faults.value = [{ path: 'queryOrder', kind: 'failed' }]
  await open(route, { orderCode: record.mainOrderCode })
  await seen('网络不给力，以下是上次查看时的订单')
  expect(document.body.textContent).toContain(`辅助码：${record.ticketOrders![0]!.credentials![0]!.ticketInnerNo}`)
  expect(document.body.textContent).not.toContain('申请退款')
  await tap('刷新')
  await seen('申请退款')
})

it('shows a refunded ticket as cancelled, also at a gate, if the network has failed since the refund', async () => {
  const { record } = await openPaid('YYS-A', 3)
  await tap('申请退款')
  await tap('游客2')
  failFrom('ticketOrderReturn', 9)
  await tap('确认退款')
  await expectToast('申请退款成功')
  const states = () => [...document.querySelectorAll('.state')].map((state) => state.textContent)
  await waitFor(() => expect(states()).toEqual(['待使用', '已取消', '待使用']))
  await reloaded()
  await relaunch('/pages/home/main')
  await open(route, { orderCode: record.mainOrderCode })
  await seen('网络不给力，以下是上次查看时的订单')
  expect(states()).toEqual(['待使用', '已取消', '待使用'])
})

it('refunds nothing if a ticket has been used at the gate in the meantime', async () => {
  const { record, money } = await openPaid('SQGZ-Y', 2)
  await tap('申请退款')
  await seen('当前最多可退2份')
  const [line] = record.ticketOrders!
  Object.assign(line!, { alreadyCheckNum: 1 })
  line!.detailList![0]!.isUse = 'T'
  await tap('确认退款')
  await expectToast('可退门票有变化，请重新选择')
  expect(money).toHaveLength(1)
})

it('cancels the order itself if all of it is refunded', async () => {
  const { record } = await openPaid('SQGZ-Y', 2)
  await tap('申请退款')
  await tap('确认退款')
  expect(localStorage.getItem('keptTickets')).toContain(record.mainOrderCode)
  await expectToast('已发起订单取消，后台审核中，请耐心等待')
  // The order is reloaded only later, which may fail.
  expect(localStorage.getItem('keptTickets')).not.toContain(record.mainOrderCode)
  await seen('退款中')
  expect(record).toMatchObject({ sta: 'C', paySta: '4' })
})

it('does not cancel an order as unpaid if it has been paid elsewhere', async () => {
  const { record } = await openOrder(placeTickets('SQGZ-Y', 2), '待支付')
  pay(record.mainOrderCode)
  await tap('取消订单')
  await expectToast('订单状态已更新，请重新确认')
  expect(record.sta).toBe('R')
})

it('asks whether an order was paid in another app, and cancels it only if the visitor says no', async () => {
  const { record } = await openOrder(placeTickets('SQGZ-Y', 2), '待支付')
  noteHandOver(record.mainOrderCode)
  for (const [isUnpaid, sta] of [
    [false, 'R'],
    [true, 'X'],
  ] as const) {
    await tap('取消订单')
    await waitFor(() => expect(layer.dialogs[0]?.options.confirmText).toBe('未支付'))
    layer.dialogs[0]!.answer(isUnpaid)
    await waitFor(() => expect(record.sta).toBe(sta))
  }
})

it('shows a payment from another app that arrives after the time to pay has run out', async () => {
  const { record } = placeTickets('SQGZ-Y', 2)
  const late = vendor.post<object>('/api/hotel/queryOrder.json', () => ({ ...record, leftTimeSeconds: 0 }))
  answerFetch(late, ...[...ticketOrders, ...tickets, ...vendorOptions].filter(({ path }) => path !== late.path))
  noteHandOver(record.mainOrderCode)
  await open(route, { orderCode: record.mainOrderCode })
  await seen('已取消')
  pay(record.mainOrderCode)
  await seen('待使用')
})

it('shows the state of an invoice that has failed to load, and reloads the invoice with a tap', async () => {
  const order = placeTickets('SQGZ-Y', 2)
  const { record } = order
  pay(record.mainOrderCode)
  record.sta = 'O'
  order.invoice = { invoiceType: '1', invoiceTitle: '霁川茶业有限公司', askedAt: 0 }
  faults.value = [{ path: 'getInvoiceOrder', kind: 'failed', times: 99 }]
  await openOrder(order, '已开票')
  await tap('查看发票信息')
  await expectToast('网络不给力，请稍后再试')
  expect(document.body.textContent).not.toContain('增值税专用发票')
  faults.value = []
  await tap('查看发票信息')
  await seen('霁川茶业有限公司')
})

it('shows that the time to pay has run out', async () => {
  const order = placeTickets('SQGZ-Y', 2)
  order.payUntil = Date.now() + 2000
  await openOrder(order, '待支付')
  await seen('已取消')
  expect(document.body.textContent).not.toContain('立即支付')
})
