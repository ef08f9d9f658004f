import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { signIn, userRecord, visitors } from '../../../../../sandbox/server'
import { resetState } from '../../../../../sandbox/server/state'
import { answerFetch } from '../../../../../sandbox/server/testing'
import ticketOrders from '../../../../../sandbox/ticketOrders'
import { ordersOf } from '../../../../../sandbox/tickets/orders'
import { ticketRequest } from '../../../../../sandbox/tickets/testing'
import vendorOrders from '../../../../../sandbox/vendorOrders'
import { beginSession } from '@/utils/session'
import { usePlacing } from './placing'

beforeEach(() => {
  resetState()
  sessionStorage.clear()
  setActivePinia(createPinia())
  const visitor = visitors.value[0]!
  beginSession(userRecord(visitor, signIn('visitor', visitor)))
})

const count = () => ordersOf(visitors.value[0]!).length

it('finds the order that the vendor has placed although the back end gave up waiting for it', async () => {
  answerFetch(...vendorOrders, ...ticketOrders)
  const ask = fetch
  vi.stubGlobal('fetch', async (address: string, options: RequestInit) => {
    const answer = await ask(address, options)
    const isBooking = `${options.body}`.includes('bookOrder')
    return isBooking ? Response.json({ errorCode: 'B0001', message: '系统执行超时', data: null }) : answer
  })
  const before = count()
  const { place } = usePlacing('SQGZ-M')
  await expect(place(ticketRequest('SQGZ-M', 2))).rejects.toMatchObject({ errorCode: 'B0001' })
  expect(await place(ticketRequest('SQGZ-M', 2))).toMatchObject({ found: true })
  expect(count()).toBe(before + 1)
})

it('takes the vendor’s no for a no', async () => {
  const sent = answerFetch(...vendorOrders, ...ticketOrders)
  await expect(usePlacing('SQGZ-M').place(ticketRequest('SQGZ-M', 9999))).rejects.toMatchObject({ data: { result: 0 } })
  expect(sent).toHaveLength(1)
})
