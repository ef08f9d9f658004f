import { expect, it } from 'vitest'
import { usualWay } from './payWays'
import type { PayWay } from './platformApi'
import { readCashierQuery } from './usePlatformCashier'

const wechat: PayWay = { payChannel: '1', payChannelName: '微信支付', mchType: '1' }
const balance: PayWay = { payChannel: '20', payChannelName: '会员余额', mchType: '3', balance: 999 }
const usual = { defaulted: 1 }

it.each<[string, PayWay[], string | undefined]>([
  ['the usual way', [balance, { ...wechat, ...usual }], '1'],
  ['a balance that just reaches', [wechat, { ...balance, ...usual, balance: 1000 }], '20'],
  ['the other way where the balance is short', [{ ...balance, ...usual }, wechat], '1'],
  ['the first way where a later balance is short', [wechat, { ...balance, ...usual }], '1'],
  ['nothing where only a short balance is left', [{ ...balance, ...usual }], undefined],
  ['nothing where no way is usual', [wechat, balance], undefined],
])('chooses %s', (_, payWays, expected) => {
  expect(usualWay({ totalFee: 1000, payWays })?.payChannel).toBe(expected)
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
