import { defineComponent, h } from 'vue'
import { beforeAll, expect, it, vi } from 'vitest'
import { signIn, userRecord, vendor, visitors } from '../../../sandbox/server'
import { answerFetch } from '../../../sandbox/server/testing'
import { open } from '@/kit/nav'
import { startPages } from '@/kit/testing'
import { mxOrderStates, paymentStates } from '@/utils/marlix/codes'
import { vendorOrderUrl } from '@/utils/marlix/vendorOrder'
import { keptLinks, keptOrders } from '@/utils/orders/keptOrders'
import { beginSession } from '@/utils/visitor/session'
import OrderList from './OrderList.vue'

const PAGE = '/pages/myPKG/order/marlix'
beforeAll(() => startPages({ [PAGE]: defineComponent(() => () => h(OrderList, { channel: 'ticket' })) }))

const { READY, IN_USE, REFUNDING, REFUNDED, DONE } = mxOrderStates
const { PAID, REFUNDED_IN_PART } = paymentStates

it('keeps the codes on the phone that still work, also if some tickets of their order were refunded', async () => {
  const orders: [orderNo: string, orderStatus: number, paySta: string][] = [
    ['ready', READY, PAID],
    ['used in part', IN_USE, PAID],
    ['refunded in part', REFUNDED, REFUNDED_IN_PART],
    ['refunding a part', REFUNDING, REFUNDED_IN_PART],
    ['refunded', REFUNDED, paymentStates.REFUNDED],
    ['the rest used', DONE, REFUNDED_IN_PART],
  ]
  const visitor = visitors.value[0]!
  beginSession(userRecord(visitor, signIn('visitor', visitor)))
  answerFetch(
    vendor.get<object>('/api/orderAggregation/orderList.json', () => ({
      orderList: orders.map(([orderNo, orderStatus, paySta]) => ({ channel: 'ticket', orderNo, orderStatus, paySta })),
      totalRows: orders.length,
    })),
  )
  const urlOf = (orderNo: string) => vendorOrderUrl({ type: 'ticket', orderNo, hotelCode: '' })
  const kept = keptOrders<{ name: string }>('keptTickets', {
    numberOf: ({ name }) => name,
    linkOf: ({ name }) => ({ name, url: urlOf(name) }),
    isUsable: () => true,
    withoutContacts: (order) => order,
  })
  for (const [name] of orders) kept.keep({ name })
  await open(PAGE)
  await vi.waitFor(() =>
    expect(keptLinks().map(({ name }) => name)).toEqual([
      'refunding a part',
      'refunded in part',
      'used in part',
      'ready',
    ]),
  )
})
