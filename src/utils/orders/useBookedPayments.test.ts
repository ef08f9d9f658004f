import { defineComponent, shallowRef } from 'vue'
import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { open, relaunch } from '@/kit/nav'
import { startPages } from '@/kit/testing'
import { mayBePaid, noteHandOver, noteReturn } from './payment'
import { useBookedPayments } from './useBookedPayments'

const ORDERS = '/pages/myPKG/order/main'
const orders = shallowRef<string[]>([])
const reload = vi.fn(async () => {})
const Host = defineComponent(() => {
  useBookedPayments(() => orders.value, mayBePaid, reload)
  return () => ''
})
beforeAll(() => startPages({ [ORDERS]: Host }))
beforeEach(async () => {
  localStorage.clear()
  reload.mockReset()
  await relaunch('/pages/home/main')
  await open(ORDERS)
  vi.useFakeTimers()
})
afterEach(() => void vi.useRealTimers())

const minutes = (count: number) => vi.advanceTimersByTimeAsync(count * 60_000)

it('keeps reloading for five minutes if an order may have been paid, even if responses are lost', async () => {
  noteHandOver('P1')
  noteReturn()
  orders.value = ['P1', 'P2']
  await minutes(4.5)
  const before = reload.mock.calls.length
  await minutes(0.5)
  expect([before > 10, reload.mock.calls.length > before]).toEqual([true, true])
  reload.mockReset()
  await minutes(5)
  expect(reload).not.toHaveBeenCalled()
})

it.each([
  ['the order has changed', () => void (orders.value = [])],
  ['another page is in front', () => void open('/pages/pay/main')],
])('stops reloading once %s', async (_, happen) => {
  noteHandOver('P1')
  orders.value = ['P1']
  await minutes(0.1)
  expect(reload).toHaveBeenCalled()
  happen()
  await minutes(0.1)
  reload.mockReset()
  await minutes(1)
  expect(reload).not.toHaveBeenCalled()
})
