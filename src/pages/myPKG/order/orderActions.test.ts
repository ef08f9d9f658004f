import { defineComponent } from 'vue'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { features, pay, refuse } from '../../../../sandbox/server'
import { answerFetch, duringNextCall } from '../../../../sandbox/server/testing'
import { faults } from '../../../../sandbox/server/faults'
import { back, open, relaunch } from '@/kit/nav'
import { shownUrl, startPages } from '@/kit/testing'
import { layer } from '@/kit/ui'
import { $jumpMp } from '@/utils/globalMethods/miniProgram'
import { destinationDate, serverNow } from '@/utils/dates'
import type { BuiltOrder } from './api'
import { isOverTime, useOrderActions } from './useOrderActions'

vi.mock('@/utils/globalMethods/miniProgram')

let actions: ReturnType<typeof useOrderActions>
const Host = defineComponent(() => {
  actions = useOrderActions()
  return () => ''
})
beforeAll(() => startPages({ '/pages/myPKG/order/order-pay': Host }))

/** The back end's responses while it builds the order. The last one is repeated. */
let answers: BuiltOrder[]
let statuses: number[]
let sent: Request[]
const asked = (path: string) => sent.filter(({ url }) => url.endsWith(path)).length

beforeEach(async () => {
  vi.mocked($jumpMp).mockReset()
  layer.toast.value = undefined
  faults.value = []
  sent = answerFetch(
    features.post<BuiltOrder>('/order/query/queryAsynOrder', () =>
      answers.length > 1 ? answers.shift()! : answers[0]!,
    ),
    features.post('/order/order/payBack', () => null),
    features.post<{ status: number }[]>('/order/query/queryCartOrderList', () =>
      statuses.map((status) => ({ status })),
    ),
    features.post('/order/refund/cancelRefundApply', () => refuse('退款已完成')),
    features.post('/order/order/confirmReceipt', () => null),
    pay.post<{ payOrderId: string }>('/order/queryOrderTradeInfo', () => ({ payOrderId: 'wx1' })),
  )
  await relaunch('/pages/home/main')
  await open('/pages/myPKG/order/order-pay')
})

/** Pays, and cuts the pauses between the requests short. */
async function orderPay(order: Parameters<typeof actions.orderPay>[0]) {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  let over = false
  const paid = actions.orderPay(order).finally(() => (over = true))
  while (!over) {
    await new Promise(setImmediate)
    vi.advanceTimersByTime(100)
  }
  vi.useRealTimers()
  return paid
}

it('waits until the order is built, and hands it over to the cashier', async () => {
  answers = [...Array.from({ length: 60 }, () => ({ flag: 0 })), { flag: '1', payParentNo: 'P1' }]
  await orderPay({ orderId: 'O1', discountOrder: 'C1' })
  expect([asked('queryAsynOrder'), actions.isLoading.value]).toEqual([61, false])
  const { url } = vi.mocked($jumpMp).mock.calls[0]![0]
  expect(JSON.parse(new URLSearchParams(url.split('?')[1]).get('query')!)).toEqual({
    orderId: 'P1',
    discountOrder: 'C1',
    redirectUrl: '/pages/myPKG/order/main?tab=1',
  })
})

it.each<[string, BuiltOrder, string]>([
  ['has failed', { flag: '-1', message: '库存不足' }, '库存不足'],
  ['has failed without a reason', { flag: -1 }, '下单失败，请重试'],
])('shows a message if the order %s', async (_, answer, message) => {
  answers = [answer]
  expect(await orderPay({ orderId: 'O1' })).toBe('failed')
  expect([layer.toast.value?.message, actions.isLoading.value]).toEqual([message, false])
  expect($jumpMp).not.toHaveBeenCalled()
})

it.each([
  ['the network is gone', 99, '网络不给力，请到订单中继续支付'],
  ['it takes too long to be built', 0, '订单正在处理中，请稍后在此支付'],
])('opens the unpaid orders, as the order has been placed, if %s', async (_, times, message) => {
  answers = [{ flag: '0' }]
  if (times) faults.value = [{ path: 'queryAsynOrder', kind: 'failed', times }]
  await orderPay({ orderId: 'O1' })
  expect([shownUrl(), layer.toast.value?.message]).toEqual(['/pages/myPKG/order/main?tab=1', message])
})

it('shows the success page of a free order only after it was settled', async () => {
  answers = [{ flag: 1, noPayment: true }]
  await orderPay({ orderId: 'O1' })
  expect(shownUrl()).toBe('/pages/myPKG/order/pay-success?orderId=O1')

  await open('/pages/myPKG/order/order-pay')
  faults.value = [{ path: 'payBack', kind: 'refused', message: '活动已结束' }]
  await orderPay({ orderId: 'O2' })
  expect([shownUrl(), layer.toast.value?.message]).toEqual(['/pages/myPKG/order/main?tab=1', '活动已结束'])
})

it.each([
  ['was settled', [16, 19], '/pages/myPKG/order/pay-success?orderId=O1'],
  ['was settled only in part', [16, 1], '/pages/myPKG/order/main?tab=1'],
  ['no longer exists', [], '/pages/myPKG/order/main?tab=1'],
])('finds the outcome of a free checkout by its orders if the response is lost: it %s', async (_, now, url) => {
  answers = [{ flag: 1, noPayment: true }]
  statuses = now
  faults.value = [{ path: 'payBack', kind: 'lost' }]
  await orderPay({ orderId: 'O1' })
  expect(shownUrl()).toBe(url)
})

const answer = async (content: string, yes = true) => {
  await vi.waitFor(() => expect(layer.dialogs[0]?.options.content).toBe(content))
  layer.dialogs[0]!.answer(yes)
}

it.each([
  [{ businessTypeId: 1, status: 21, returnSet: 2 }, '该门票已过期，退款是需要景区审核，是否确定退款？'],
  [{ businessTypeId: '1', status: 12, returnSet: '2' }, '退款后需要等待景区确定，是否确定退款？'],
  [{ businessTypeId: 5, status: 21, returnSet: 2 }, '是否确认退款'],
])('asks the right question before a refund of %o', async (order, question) => {
  void actions.refund({ orderId: 'O1', ...order })
  await answer(question)
  await vi.waitFor(() => expect(shownUrl()).toBe('/pages/myPKG/order/refund?id=O1'))
})

it('reloads the page after a change, after a refusal, and if the response and the order’s status were lost', async () => {
  const done = vi.fn()
  const cancelRefund = async (message: string) => {
    void actions.cancelRefund('O1', done)
    await answer('您确定要取消退款吗？')
    await vi.waitFor(() => expect(layer.toast.value?.message).toBe(message))
  }
  faults.value = [{ path: 'cancelRefundApply', kind: 'failed' }]
  await cancelRefund('网络不给力，请稍后再试')
  expect(done).toHaveBeenCalledTimes(1)
  await cancelRefund('退款已完成')
  expect(done).toHaveBeenCalledTimes(2)
  void actions.received('O1', null, true, done)
  await answer('您是否要确认收货？')
  await vi.waitFor(() => expect(done).toHaveBeenCalledTimes(3))
})

it('confirms the receipt on the messaging platform if that handles the delivery', async () => {
  const done = vi.fn()
  const confirm = () => actions.received('O1', 'pay1', true, done)
  void confirm()
  await answer('您是否要确认收货？')
  await answer('当前微信版本过低，无法使用该功能，请升级到最新微信版本后重试。')
  const openBusinessView = vi.fn()
  vi.stubGlobal('wx', { openBusinessView })
  void confirm()
  await answer('您是否要确认收货？')
  await vi.waitFor(() =>
    expect(openBusinessView).toHaveBeenCalledWith({
      businessType: 'weappOrderConfirm',
      extraData: { transaction_id: 'wx1', merchant_trade_no: 'O1' },
    }),
  )
  expect([done.mock.calls.length, asked('confirmReceipt')]).toEqual([0, 0])

  // The messaging platform's confirmation doesn't open over another page.
  duringNextCall(back)
  const confirming = confirm()
  await answer('您是否要确认收货？')
  await confirming
  expect(openBusinessView).toHaveBeenCalledTimes(1)
  vi.unstubAllGlobals()
})

it('returns whether the last day is over', () => {
  const yesterday = destinationDate(serverNow() - 86_400_000)
  expect([yesterday, `${destinationDate()} 00:00:00`, '', null].map(isOverTime)).toEqual([true, false, false, false])
})
