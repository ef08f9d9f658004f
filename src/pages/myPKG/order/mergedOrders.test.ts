import { defineComponent } from 'vue'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import shopCalls from '../../../../sandbox/shopOrders'
import { shopOrders } from '../../../../sandbox/shop/orders'
import { features, refuse, signIn, userRecord, visitors } from '../../../../sandbox/server'
import { faults } from '../../../../sandbox/server/faults'
import { resetState } from '../../../../sandbox/server/state'
import { answerFetch, duringNextCall } from '../../../../sandbox/server/testing'
import { fetchOrders } from '@/components/shop/orders'
import { open, pressBack, relaunch } from '@/kit/nav'
import { shownUrl, startPages } from '@/kit/testing'
import { layer } from '@/kit/ui'
import { noteHandOver, notePayment } from '@/utils/orders/payment'
import { beginSession } from '@/utils/visitor/session'
import type { BuiltOrder } from './api'
import { useMergedOrders } from './useMergedOrders'

const toPay = vi.fn()
const settle = vi.fn()
const changed = vi.fn()
const cancelled = vi.fn()
let together: ReturnType<typeof useMergedOrders>
const Host = defineComponent(() => {
  together = useMergedOrders({ toPay, settle, changed, cancelled })
  return () => ''
})
beforeAll(() => startPages({ '/pages/myPKG/order/main': Host }))

let sent: Request[]
const cancellations = () => sent.filter(({ url }) => url.endsWith('/cancelOrder')).length

beforeEach(async () => {
  resetState()
  sessionStorage.clear()
  localStorage.clear()
  layer.toast.value = undefined
  for (const mock of [toPay, settle, changed, cancelled]) mock.mockReset()
  sent = answerFetch(...shopCalls)
  const visitor = visitors.value[0]!
  beginSession(userRecord(visitor, signIn('visitor', visitor)))
  await relaunch('/pages/home/main')
  await open('/pages/myPKG/order/main')
})

const fetchUnpaid = async () => (await fetchOrders({ statusArray: [1, 4], pageNo: 1, pageSize: 10 })).records[0]!

it('cancels all orders of a checkout only once, even if the response is lost', async () => {
  await together.show('cancel', await fetchUnpaid())
  expect(together.merged.value?.orders).toHaveLength(2)
  faults.value = [{ path: 'order/cancelOrder', kind: 'lost' }]
  await Promise.all([together.confirm(), together.confirm()])
  // The button is tapped once more while the popup fades out.
  await together.confirm()
  expect([cancellations(), cancelled.mock.calls.length, together.merged.value]).toEqual([1, 1, undefined])
  expect(layer.toast.value).toBeUndefined()
  expect(shopOrders.value.slice(0, 2).map(({ status }) => status)).toEqual([2, 2])
})

it('reloads the orders if neither the response to their cancellation nor their status arrives', async () => {
  await together.show('cancel', await fetchUnpaid())
  faults.value = [
    { path: 'order/cancelOrder', kind: 'lost' },
    { path: 'queryCartOrderList', kind: 'failed' },
  ]
  await together.confirm()
  expect([together.merged.value, changed.mock.calls.length, cancelled.mock.calls.length]).toEqual([undefined, 1, 0])
})

it('blocks “back” until the orders are cancelled, so that the list below shows the outcome', async () => {
  await together.show('cancel', await fetchUnpaid())
  duringNextCall(pressBack)
  await together.confirm()
  expect([shownUrl(), cancelled.mock.calls.length]).toEqual(['/pages/myPKG/order/main', 1])
})

it('opens no page after a cancellation if the buyer has left in the meantime', async () => {
  await together.show('cancel', await fetchUnpaid())
  duringNextCall(() => open('/pages/search/main'))
  await together.confirm()
  expect([cancellations(), cancelled.mock.calls.length, changed.mock.calls.length]).toEqual([1, 0, 1])
})

it('doesn’t open the cashier if the visitor leaves while it checks whether the orders are free', async () => {
  const order = await fetchUnpaid()
  for (const one of shopOrders.value.slice(0, 2)) one.callPayPrice = 0
  await together.show('pay', order)
  duringNextCall(() => open('/pages/search/main'))
  await together.confirm()
  expect([toPay.mock.calls, settle.mock.calls]).toEqual([[], []])
})

it('neither cancels nor pays orders whose payment is being booked', async () => {
  const order = await fetchUnpaid()
  await together.show('cancel', order)
  // Paid in another window in the meantime.
  notePayment(order.orderParent!.payParentNo!)
  await together.confirm()
  expect([cancellations(), together.merged.value]).toEqual([0, undefined])
  for (const kind of ['pay', 'cancel'] as const) {
    layer.toast.value = undefined
    await together.show(kind, order)
    expect([together.merged.value, layer.toast.value]).toEqual([
      undefined,
      expect.objectContaining({ message: '支付结果确认中，请稍后再试' }),
    ])
  }
  expect(toPay).not.toHaveBeenCalled()
})

it.each([
  ['pay', false],
  ['pay', true],
  ['cancel', false],
  ['cancel', true],
] as const)('asks if orders were paid elsewhere before visitors %s them (unpaid: %s)', async (kind, isUnpaid) => {
  const order = await fetchUnpaid()
  await together.show(kind, order)
  noteHandOver(order.orderParent!.payParentNo!)
  const confirming = together.confirm()
  await vi.waitFor(() => expect(layer.dialogs[0]?.options.confirmText).toBe('未支付'))
  layer.dialogs[0]!.answer(isUnpaid)
  await confirming
  expect([toPay.mock.calls.length, cancellations()]).toEqual([
    Number(isUnpaid && kind === 'pay'),
    Number(isUnpaid && kind === 'cancel'),
  ])
  // A visitor who has paid isn't prompted to pay again.
  if (!isUnpaid) expect(together.merged.value).toBeUndefined()
})

it('takes no second payment for orders that were paid in another app and have been booked since', async () => {
  const order = await fetchUnpaid()
  await together.show('pay', order)
  noteHandOver(order.orderParent!.payParentNo!)
  for (const one of shopOrders.value.slice(0, 2)) one.status = 16
  await together.confirm()
  expect([toPay.mock.calls.length, changed.mock.calls.length, together.merged.value]).toEqual([0, 1, undefined])
})

it('closes the prompt to pay once the payment in the other app is booked', async () => {
  const order = await fetchUnpaid()
  noteHandOver(order.orderParent!.payParentNo!)
  await together.show('pay', order)
  for (const one of shopOrders.value.slice(0, 2)) one.status = 16
  await vi.waitFor(() => expect(together.merged.value).toBeUndefined(), 4000)
})

it('shows no orders for payment if they can’t be loaded, or have been paid elsewhere', async () => {
  const order = await fetchUnpaid()
  faults.value = [{ path: 'queryCartOrderList', kind: 'failed' }]
  await together.show('pay', order)
  expect(layer.toast.value?.message).toMatch(/网络/)
  for (const one of shopOrders.value.slice(0, 2)) one.status = 16
  await together.show('pay', order)
  expect([together.merged.value, changed.mock.calls.length]).toEqual([undefined, 1])
})

it.each([
  ['the back end agrees', 0, { flag: 1, noPayment: true }, true],
  ['the back end asks for a payment', 0, { flag: 1, payParentNo: 'P1' }, false],
  ['the back end refuses the query', 0, undefined, false],
  ['one of the amounts is unknown', null, { flag: 1, noPayment: true }, false],
  ['one of them costs something', 100, { flag: 1, noPayment: true }, false],
])('settles orders without the cashier only if all of them are free: %s', async (_, price, built, isSettled) => {
  const call = features.post<BuiltOrder>('/order/query/queryAsynOrder', () => built ?? refuse('订单不存在'))
  sent = answerFetch(call, ...shopCalls.filter(({ path }) => path !== call.path))
  const order = await fetchUnpaid()
  const [first, second] = shopOrders.value
  Object.assign(first!, { callPayPrice: 0 })
  Object.assign(second!, { callPayPrice: price })
  await together.show('pay', order)
  await together.confirm()
  expect([settle.mock.calls, toPay.mock.calls]).toEqual(
    isSettled ? [[[order.parentId]], []] : [[], [[order.orderParent!.payParentNo]]],
  )
  expect(layer.toast.value).toBeUndefined()
})
