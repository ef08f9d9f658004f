import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { setUpPage } from '@/kit/testing'
import { layer } from '@/kit/ui'
import { noteHandOver, noteReturn } from '@/utils/orders/payment'
import { useArrival } from './useArrival'

let balance: number | undefined
const loadBalance = vi.fn(async () => balance)
const openPage = () => setUpPage(() => useArrival(loadBalance))
const seconds = (count: number) => vi.advanceTimersByTimeAsync(count * 1000)

beforeEach(() => {
  vi.useFakeTimers()
  localStorage.clear()
  setActivePinia(createPinia())
  balance = 26800
  // The recharge is paid in another app, which doesn't report the outcome.
  openPage().note({ payNo: 'CZ1', before: 26800 })
  noteHandOver('CZ1')
  noteReturn()
})
afterEach(() => void vi.useRealTimers())

it('reloads the balance until the money has arrived', async () => {
  await openPage().checkBalance()
  await seconds(30)
  loadBalance.mockClear()
  balance = 37800
  await seconds(10)
  expect(loadBalance).toHaveBeenCalledTimes(1)
  await seconds(60)
  expect(loadBalance).toHaveBeenCalledTimes(1)
})

it.each([
  ['已支付', false],
  ['未支付', true],
])('asks whether the last recharge was paid before it orders another one: %s', async (_, isUnpaid) => {
  const page = openPage()
  await page.checkBalance()
  await seconds(30)
  const outcome = page.mayRecharge()
  await seconds(0)
  layer.dialogs[0]!.answer(isUnpaid)
  expect(await outcome).toBe(isUnpaid)
})

it('also asks if the balance hasn’t been loaded since the visitor came back', async () => {
  const page = openPage()
  void page.mayRecharge()
  await seconds(0)
  expect(layer.dialogs).toHaveLength(1)
})

it.each([
  ['that has just arrived', () => {}, 37800],
  ['that can no longer arrive', () => seconds(300), 26800],
])('doesn’t ask about money %s', async (_, wait, now) => {
  const page = openPage()
  await page.checkBalance()
  balance = now
  await wait()
  expect(await page.mayRecharge()).toBe(true)
})
