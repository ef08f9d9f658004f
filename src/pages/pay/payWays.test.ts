import { expect, it } from 'vitest'
import { defaultMethod } from './payWays'
import type { PayMethod } from './platformApi'
import { readCashierQuery } from './usePlatformCashier'

const wechat: PayMethod = { payChannel: '1', payChannelName: '微信支付', mchType: '1' }
const balance: PayMethod = { payChannel: '20', payChannelName: '会员余额', mchType: '3', balance: 999 }
const usual = { defaulted: 1 }

it.each<[string, PayMethod[], string | undefined]>([
  ['the usual way', [balance, { ...wechat, ...usual }], '1'],
  ['a balance that is just enough', [wechat, { ...balance, ...usual, balance: 1000 }], '20'],
  ['the other way if the balance is too low', [{ ...balance, ...usual }, wechat], '1'],
  ['the first way if a later balance is too low', [wechat, { ...balance, ...usual }], '1'],
  ['nothing if there is only a balance that is too low', [{ ...balance, ...usual }], undefined],
  ['nothing if no way is the usual one', [wechat, balance], undefined],
])('chooses %s', (_, payWays, expected) => {
  expect(defaultMethod({ totalFee: 1000, payWays })?.payChannel).toBe(expected)
})

it.each([
  [{ orderId: 7 }, { orderId: '7', payType: 1 }],
  [{ orderId: '7', payType: '5' }, { payType: 5 }],
  [{ orderId: '7', redirectUrl: '/pages/guide/order-detail?id=3' }, { redirectUrl: '/pages/guide/order-detail?id=3' }],
  [{ orderId: '7', redirectUrl: '/pages/webView/main?url=x' }, { redirectUrl: undefined }],
  [{ orderId: '7', successUrl: '/pages/login/main' }, { successUrl: undefined }],
])('reads the query %j', (query, expected) => {
  expect(readCashierQuery(JSON.stringify(query))).toMatchObject(expected)
})

it.each(['', 'no JSON', 'null', '{}'])('returns undefined for "%s"', (text) => {
  expect(readCashierQuery(text)).toBeUndefined()
})
