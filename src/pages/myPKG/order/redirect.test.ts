import { beforeAll, expect, it, vi } from 'vitest'
import { pay, refuse } from '../../../../sandbox/server'
import { answerFetch } from '../../../../sandbox/server/testing'
import { open, relaunch } from '@/kit/nav'
import { shownUrl, startPages } from '@/kit/testing'
import type { Trade } from './api'
import redirect from './redirect.vue'

const PAGE = '/pages/myPKG/order/redirect'
beforeAll(() => startPages({ [PAGE]: redirect }))

it.each<[string, Trade | undefined, string]>([
  ['an order', { outSubOrderId: 'P1', businessTypeId: 5 }, '/pages/myPKG/order/detail?orderId=P1'],
  ['a recharge', { outSubOrderId: 'R1', businessTypeId: '20' }, '/pages/myPKG/recharge/main'],
  ['a room', { outSubOrderId: 'H1', businessTypeId: 6 }, '/pages/hotelPKG/order/detail?orderNo=H1'],
  ['the home tab if there is no order', { businessTypeId: 5 }, '/pages/home/main'],
  ['the home tab if the payment is unknown', undefined, '/pages/home/main'],
])('from a receipt, opens %s', async (_, trade, expected) => {
  answerFetch(pay.post<Trade>('/order/queryOrderTradeInfo', () => trade ?? refuse('未查询到支付信息')))
  await relaunch('/pages/serve/main')
  await open(PAGE, { transaction_id: 'wx1' })
  await vi.waitFor(() => expect(shownUrl()).toBe(expected))
})
