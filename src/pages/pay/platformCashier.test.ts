import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import platformPayments from '../../../sandbox/platformPayments'
import { pay as payService, refuse, signIn, userRecord, visitors, web } from '../../../sandbox/server'
import { faults } from '../../../sandbox/server/faults'
import { resetState } from '../../../sandbox/server/state'
import { answerFetch, duringNextCall } from '../../../sandbox/server/testing'
import { shopOrders } from '../../../sandbox/shop/orders'
import shopCalls from '../../../sandbox/shopOrders'
import vendorPayments from '../../../sandbox/vendorPayments'
import { back, open, relaunch } from '@/kit/nav'
import { setVisibility, shownUrl, startPages } from '@/kit/testing'
import { sleep } from '@/kit/turns'
import { layer } from '@/kit/ui'
import { cashierUrl, mayBePaid, noteUnknownOutcome } from '@/utils/orders/payment'
import { beginSession } from '@/utils/visitor/session'
import cashier from './main.vue'
import type { BegunPayment, Bill } from './platformApi'

/** Orders of the operator's shop at the platform's cashier. */

beforeAll(() => startPages({ '/pages/pay/main': cashier }))
beforeEach(async () => {
  resetState()
  localStorage.clear()
  layer.toast.value = undefined
  // Payments succeed, but aren't booked yet.
  answerFetch(
    ...shopCalls,
    ...platformPayments,
    web.post('sandbox/payment', () => null),
  )
  await relaunch('/pages/home/main')
  const visitor = visitors.value[0]!
  beginSession(userRecord(visitor, signIn('visitor', visitor)))
})

const waitFor = <T>(check: () => T) => vi.waitFor(check, 8000)
const dialog = (text: string) =>
  waitFor(() => {
    const found = layer.dialogs.find(({ options }) => `${options.title}${options.content}`.includes(text))
    expect(found).toBeDefined()
    return found!
  })

const buttons = () => [...document.querySelectorAll('button')].filter((one) => one.textContent?.includes('确认支付'))

const chooseBalance = () =>
  [...document.querySelectorAll<HTMLElement>('[role=radio]')]
    .findLast((one) => one.textContent?.includes('会员余额'))!
    .click()

/** Opens the cashier for two unpaid orders. */
async function openCashier() {
  const orders = shopOrders.value.filter(({ status }) => status === 1)
  const redirectUrl = '/pages/myPKG/order/main?tab=1'
  // The buttons of closed cashiers are still there while they fade out.
  const before = buttons()
  await open(cashierUrl({ orderId: orders[0]!.orderParent!.payParentNo!, redirectUrl }))
  const pay = await waitFor(() => {
    const found = buttons().find((one) => !before.includes(one))
    expect(found?.disabled).toBe(false)
    return found!
  })
  return { orders, pay }
}

async function beginToPay() {
  const { orders, pay } = await openCashier()
  pay.click()
  return { orders, bank: await dialog('微信支付') }
}

it('takes no payment if the visitor has left before it began', async () => {
  const { pay } = await openCashier()
  const sent = answerFetch(...shopCalls, ...platformPayments)
  duringNextCall(() => back())
  pay.click()
  await new Promise((resolve) => setTimeout(resolve, 300))
  expect(sent.map(({ url }) => url)).toEqual([expect.stringContaining('queryCanSelectType')])
})

it('shows all orders if a payment succeeded but its response was lost', async () => {
  answerFetch(...shopCalls, ...platformPayments, ...vendorPayments)
  const { bank } = await beginToPay()
  faults.value.push({ path: 'sandbox/payment', kind: 'lost', times: 1 })
  bank.answer(true)
  await waitFor(() => expect(`${layer.toast.value?.message}`).toContain('请勿重复支付'))
  await waitFor(() => expect(shownUrl()).toBe('/pages/myPKG/order/main?tab=0'))
})

it('asks before taking a second payment if the outcome of the first is unknown', async () => {
  const { pay } = await openCashier()
  pay.click()
  const bank = await dialog('微信支付')
  faults.value.push({ path: 'sandbox/payment', kind: 'lost' }, { path: 'queryCanSelectType', kind: 'failed' })
  bank.answer(true)
  ;(await dialog('暂时无法确认是否支付成功')).answer(true)
  await waitFor(() => expect(pay.disabled).toBe(false))
  pay.click()
  ;(await dialog('是否已经支付')).answer(false)
})

it('closes as soon as the pay service knows of a payment that was made before the page was reloaded', async () => {
  const unpaid = shopOrders.value.find(({ status }) => status === 1)!
  noteUnknownOutcome(unpaid.orderParent!.payParentNo!)
  const { orders } = await openCashier()
  for (const one of orders) one.status = 3
  await waitFor(() => expect(shownUrl()).toBe('/pages/myPKG/order/main?tab=0'))
})

it('notes a payment before it begins, under the parking fee’s own number', async () => {
  const { payParentNo } = shopOrders.value.find(({ status }) => status === 1)!.orderParent!
  await open(cashierUrl({ orderId: payParentNo!, payType: 5, parkOrderId: 'PK1' }))
  const pay = await waitFor(() => buttons().find((one) => !one.disabled) ?? expect.fail())
  pay.click()
  const bank = await dialog('微信支付')
  expect([mayBePaid('PK1'), mayBePaid(payParentNo!)]).toEqual([true, false])
  bank.answer(false)
})

it('notes a payment from the balance before it begins, as the visitor may leave before the response', async () => {
  const { orders, pay } = await openCashier()
  const isNoted = vi.fn(() => mayBePaid(orders[0]!.orderParent!.payParentNo!))
  const prePay = payService.post<BegunPayment>('/pay/prePay', () => (isNoted(), { outOrderId: '1' }))
  answerFetch(...platformPayments.filter(({ path }) => path !== prePay.path), prePay)
  chooseBalance()
  pay.click()
  await waitFor(() => expect(isNoted).toHaveReturnedWith(true))
})

it('takes no other payment while one from the balance is in flight, even if the visitor has left', async () => {
  const { pay } = await openCashier()
  chooseBalance()
  faults.value.push({ path: '/pay/prePay', kind: 'slow' })
  pay.click()
  await waitFor(() => expect(faults.value).toEqual([]))
  await back()
  const again = await openCashier()
  again.pay.click()
  await waitFor(() => expect(layer.toast.value?.message).toBe('支付结果确认中，请稍后再试'))
  await waitFor(() => expect(layer.toast.value?.message).toBe('支付成功'))
})

it('doesn’t mistake its own payment for an earlier one if the bill had failed to reload before', async () => {
  let isPaid = false
  const bill = vi.fn(async (): Promise<Bill> => {
    const payWays = [{ payChannel: '20', payChannelName: '会员余额', mchType: '3', defaulted: 1, balance: 9000 }]
    // The third request is the one before the payment. Any other is slower than the payment.
    if (bill.mock.calls.length > 3) await vi.waitFor(() => expect(isPaid).toBe(true))
    return isPaid ? refuse('订单已支付') : { totalFee: 9000, payWays }
  })
  answerFetch(
    payService.post<Bill>('/merchantPay/queryCanSelectType', bill),
    payService.post<BegunPayment>('/pay/prePay', async () => {
      isPaid = true
      await sleep(500)
      return { outOrderId: '1' }
    }),
  )
  const { pay } = await openCashier()
  faults.value.push({ path: 'queryCanSelectType', kind: 'lost', times: 1 })
  setVisibility('hidden')
  setVisibility('visible')
  await waitFor(() => expect(bill).toHaveBeenCalledTimes(2))
  await sleep(100)
  pay.click()
  await waitFor(() => expect(shownUrl()).toContain('/pages/myPKG/order/'))
  expect([shownUrl(), layer.toast.value?.message]).toEqual([
    expect.stringContaining('/pages/myPKG/order/pay-success'),
    undefined,
  ])
})

it('treats a payment from the balance as pending for a while if its response was lost', async () => {
  const { pay } = await openCashier()
  chooseBalance()
  faults.value.push({ path: '/pay/prePay', kind: 'failed' })
  pay.click()
  ;(await dialog('暂时无法确认是否支付成功')).answer(true)
  await waitFor(() => expect(pay.disabled).toBe(false))
  pay.click()
  await waitFor(() => expect(layer.toast.value?.message).toBe('支付结果确认中，请稍后再试'))
})

it.each([
  [9000, '请在微信小程序中支付，或选择其他支付方式'],
  [8999, '请在微信小程序中支付'],
])('suggests another way to pay in a browser only if a balance of %i is enough', async (balance, message) => {
  const wechat = { payChannel: '1', payChannelName: '微信支付', mchType: '1', defaulted: 1 }
  const payWays = [wechat, { payChannel: '20', payChannelName: '会员余额', mchType: '3', balance }]
  answerFetch(
    payService.post<Bill>('/merchantPay/queryCanSelectType', () => ({ totalFee: 9000, payWays })),
    payService.post<BegunPayment>('/pay/prePay', () => ({ unifiedOrderSignRsp: {} as never, outOrderId: '1' })),
  )
  const { pay } = await openCashier()
  pay.click()
  await waitFor(() => expect(layer.toast.value?.message).toBe(message))
})

it.each([
  ['looks unpaid', 1, false],
  ['can’t be looked up', 2, true],
])('treats a payment as successful if its order %s', async (_, status, isLost) => {
  const { orders, bank } = await beginToPay()
  for (const one of orders) one.status = status
  if (isLost) faults.value.push({ path: 'queryOrderListForClient', kind: 'failed', times: 1 })
  bank.answer(true)
  await waitFor(() => expect(shownUrl()).toContain('/pages/myPKG/order/pay-success'))
})

it('tells the visitor if the orders were cancelled while they were being paid', async () => {
  const { orders, bank } = await beginToPay()
  for (const one of orders) one.status = 2
  bank.answer(true)
  await dialog('订单已取消，但您的款项已支付')
})
