import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { signIn, userRecord, visitors } from '../../../../../sandbox/server'
import { resetState } from '../../../../../sandbox/server/state'
import { answerFetch } from '../../../../../sandbox/server/testing'
import ticketOrderCalls from '../../../../../sandbox/ticketOrders'
import { ordersOf } from '../../../../../sandbox/tickets/orders'
import { ticketRequest, tomorrow } from '../../../../../sandbox/tickets/testing'
import vendorOrders from '../../../../../sandbox/vendorOrders'
import { setUpPage } from '@/kit/testing'
import { beginSession } from '@/utils/visitor/session'
import { useOrderPlacing } from '@/utils/orders/useOrderPlacing'
import type { BookedTicket } from '../types'
import { ticketOrders } from './placing'

beforeEach(() => {
  resetState()
  localStorage.clear()
  setActivePinia(createPinia())
  const visitor = visitors.value[0]!
  beginSession(userRecord(visitor, signIn('visitor', visitor)))
})

const count = () => ordersOf(visitors.value[0]!).length
const openPage = (product = 'SQGZ-M', key = 1) =>
  setUpPage(() => useOrderPlacing(`ticket/${product}`, ticketOrders), key)

it('finds the order that the vendor has placed although the back end timed out, even after many others', async () => {
  answerFetch(...vendorOrders, ...ticketOrderCalls)
  const ask = fetch
  vi.stubGlobal('fetch', async (address: string, options: RequestInit) => {
    await ask(address, options)
    vi.stubGlobal('fetch', ask)
    return Response.json({ errorCode: 'B0001', message: '系统执行超时', data: null })
  })
  const before = count()
  const { place } = openPage()
  await expect(place(ticketRequest('SQGZ-M', 2))).rejects.toMatchObject({ errorCode: 'B0001' })
  for (const quantity of [1, 2, 3]) await openPage('SQGZ-Y', 1 + quantity).place(ticketRequest('SQGZ-Y', quantity))
  expect(await place(ticketRequest('SQGZ-M', 2))).toMatchObject({ found: true })
  expect(count()).toBe(before + 4)
})

it('accepts the vendor’s refusal without looking for an order', async () => {
  const sent = answerFetch(...vendorOrders, ...ticketOrderCalls)
  await expect(openPage().place(ticketRequest('SQGZ-M', 9999))).rejects.toMatchObject({ data: { result: 0 } })
  expect(sent).toHaveLength(1)
})

it.each<[BookedTicket['occDate'], Partial<BookedTicket>[], boolean]>([
  [tomorrow, [{ productCode: 'SQGZ-M', goodsCode: 'SQGZ', quantity: 2 }], true],
  [`${tomorrow} 00:00:00`, [{ goodsCode: 'SQGZ-M', quantity: 2 }], true],
  [tomorrow, [{ quantity: 2 }], true],
  [tomorrow, [{ productCode: 'SQGZ-C', goodsCode: 'SQGZ', quantity: 2 }], false],
  [tomorrow, [{ productCode: 'SQGZ-M', quantity: 1 }], false],
  [
    tomorrow,
    [
      { productCode: 'SQGZ-M', quantity: 1 },
      { productCode: 'SQGZ-C', quantity: 1 },
    ],
    false,
  ],
  ['2024-05-02', [{ productCode: 'SQGZ-M', quantity: 2 }], false],
])('recognises whether an order for %s of %j is the one that was sent', (occDate, booked, same) => {
  const facts = ticketOrders.factsOf(ticketRequest('SQGZ-M', 2))
  expect(ticketOrders.isSame({ orderNo: 'MT1', occDate, booked: booked as BookedTicket[] }, facts)).toBe(same)
})
