import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import partnerMall from '../../../../sandbox/partnerMall'
import { findMallOrder, orderFromMall, signInToMall } from '../../../../sandbox/partnerMall/orders'
import { signIn, userRecord, visitors, web } from '../../../../sandbox/server'
import { faults } from '../../../../sandbox/server/faults'
import type { Fault } from '../../../../sandbox/server/faults'
import { resetState } from '../../../../sandbox/server/state'
import { answerFetch } from '../../../../sandbox/server/testing'
import { back, open, relaunch } from '@/kit/nav'
import { button, startPages } from '@/kit/testing'
import { sleep } from '@/kit/turns'
import { layer } from '@/kit/ui'
import { settings } from '@/settings'
import { beginSession } from '@/utils/visitor/session'
import { amountOf, nextPart } from './parts'
import payMini from './pay-mini.vue'

const both = { credit: 500, totalMoney: '35.00' }

it.each([
  [{ ...both, orderStatus: '1' }, false, 'points'],
  [{ ...both, orderStatus: 3 }, false, 'money'],
  // The order shows the payment of its points with a short delay.
  [{ ...both, orderStatus: '1' }, true, 'money'],
  [{ ...both, orderStatus: 9 }, false, undefined],
  [{ credit: 500, orderStatus: '3' }, false, 'points'],
  [{ credit: 500, orderStatus: '1' }, true, undefined],
  [{ credit: 0, totalMoney: 35 }, false, 'money'],
  [{}, false, undefined],
])('returns the next part to pay for %j (points already taken: %s): %s', (order, hasTakenPoints, expected) => {
  expect(nextPart(order, hasTakenPoints)).toBe(expected)
})

it.each([
  [both, '500积分 + 35.00元'],
  [{ credit: 500, totalMoney: '0.00' }, '500积分'],
  [{ totalMoney: 35 }, '35元'],
  [{}, '0元'],
])('says what %j costs', (order, expected) => expect(amountOf(order)).toBe(expected))

beforeAll(() => startPages({ '/pages/myPKG/jdShop/pay-mini': payMini }))
beforeEach(async () => {
  resetState()
  vi.useRealTimers()
  await relaunch('/pages/home/main')
})

const waitFor = <T>(check: () => T) => vi.waitFor(check, 8000)
const expectToast = (text: string) => waitFor(() => expect(layer.toast.value?.message).toContain(text))
const payButton = () => button('去支付')
const question = (text: string) =>
  waitFor(
    () => layer.dialogs.find(({ options }) => `${options.title}${options.content}`.includes(text)) ?? expect.fail(),
  )
const fault = (path: string, kind: Fault['kind']) => faults.value.push({ path, kind, times: 1 })

async function pay() {
  await waitFor(() => expect(payButton().className).not.toContain('loading'))
  layer.toast.value = undefined
  payButton().click()
}

/** Places a member's order in the mall, and opens its payment page. */
async function openPayment(goodsId: string): Promise<string> {
  // In these tests, the mall isn't notified when money is paid.
  answerFetch(
    ...partnerMall,
    web.post('sandbox/payment', () => null),
  )
  const visitor = visitors.value[0]!
  beginSession(userRecord(visitor, signIn('visitor', visitor)))
  const orderId = orderFromMall(signInToMall(visitor), goodsId)
  await open('/pages/myPKG/jdShop/pay-mini', { orderId })
  await waitFor(() => expect(payButton()).toBeDefined())
  return orderId
}

it('takes no points if the money can’t be collected, or if the visitor leaves while the order loads', async () => {
  const orderId = await openPayment('9003')
  Object.assign(settings, { TRY_PLATFORM: false })
  await pay()
  await expectToast('请在微信小程序中支付')
  Object.assign(settings, { TRY_PLATFORM: true })

  fault('/api/shop/getJdOrderInfo', 'slow')
  await pay()
  await back()
  await sleep(100)
  expect(findMallOrder(orderId).taken).toEqual([])
})

it('retries the payment of points only when the vendor can no longer be processing the first one', async () => {
  const orderId = await openPayment('9002')

  fault('/api/shop/jdJinLiPay', 'failed')
  await pay()
  await expectToast('积分支付失败')
  await pay()
  await expectToast('积分支付结果确认中')
  // The phone's clock, which was an hour fast, is corrected: the visitor still has to wait, but not for an hour.
  let now = Date.now() - 3600_000
  vi.spyOn(Date, 'now').mockImplementation(() => now)
  await pay()
  await expectToast('请在90秒后再试')
  expect(findMallOrder(orderId).taken).toEqual([])

  // No points are taken either if the order can't be loaded.
  now += 100_000
  for (const [kind, reason] of [
    ['failed', '请检查网络'],
    ['refused', '系统繁忙'],
  ] as const) {
    fault('/api/shop/getJdOrderInfo', kind)
    await pay()
    await expectToast(reason)
  }
  expect(findMallOrder(orderId).taken).toEqual([])
  await pay()
  await expectToast('积分支付成功')
  expect(findMallOrder(orderId).taken).toEqual([600])
})

it('doesn’t call a payment of points failed if the order can’t be loaded after a lost response', async () => {
  const orderId = await openPayment('9002')
  fault('/api/shop/jdJinLiPay', 'lost')
  await pay()
  await waitFor(() => expect(findMallOrder(orderId).taken).toEqual([600]))
  fault('/api/shop/getJdOrderInfo', 'failed')
  ;(await question('暂时无法确认是否支付成功')).answer(true)
  expect(layer.toast.value).toBeUndefined()
  await pay()
  await expectToast('订单已支付')
  expect(findMallOrder(orderId).taken).toEqual([600])
})

it('asks before taking a second payment of money if the outcome of the first is unknown', async () => {
  await openPayment('9001')
  fault('sandbox/payment', 'lost')
  await pay()
  const paying = await question('微信支付')
  fault('/api/shop/getJdOrderInfo', 'failed')
  paying.answer(true)
  ;(await question('暂时无法确认是否支付成功')).answer(true)
  await pay()
  ;(await question('是否已经支付')).answer(false)
})
