import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { computed } from 'vue'
import { visitorNotes } from '../visitor/visitorNotes'
import { isBeingBooked, mayBePaid, noteHandOver, requestPayment } from './payment'
import type { SignedPayment } from './payment'

let hidden = false
const pass = (minutes: number) => vi.setSystemTime(Date.now() + minutes * 60_000)
function go(away: boolean) {
  hidden = away
  document.dispatchEvent(new Event('visibilitychange'))
}

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(document, 'hidden', 'get').mockImplementation(() => hidden)
  localStorage.clear()
  setActivePinia(createPinia())
  noteHandOver('P1')
  go(true)
})
afterEach(() => {
  hidden = false
  vi.restoreAllMocks()
  vi.unstubAllGlobals()
  vi.useRealTimers()
})

it.each<[string, boolean, () => unknown]>([
  ['while the visitor is still at the cashier', true, () => {}],
  ['shortly after they have come back', true, () => (go(false), pass(4))],
  ['no longer once it would have been booked', false, () => (go(false), pass(5))],
  ['no longer, counting from the first return', false, () => (go(false), pass(3), go(true), go(false), pass(3))],
  ['shortly after a restart if the phone had ended the app', true, () => restart().then(() => pass(4))],
  ['no longer some time after such a restart', false, () => restart().then(() => pass(5))],
])('regards an order handed over half an hour ago as possibly paid: %s', async (_, isOpen, happen) => {
  pass(30)
  await happen()
  expect(mayBePaid('P1')).toBe(isOpen)
})

async function restart() {
  vi.resetModules()
  await import('./payment')
}

it('regards an order as possibly paid if the app was updated while the visitor was at the cashier', async () => {
  visitorNotes<string>('handedOver').write('P3', 'away')
  pass(30)
  await restart()
  pass(4)
  expect(mayBePaid('P3')).toBe(true)
})

/** Lets the messaging platform ask for a payment. Returns the visitor's two ways to end that. */
function collect(orderNo: string) {
  let sheet!: { success: () => void; fail: () => void }
  vi.stubGlobal('wx', { requestPayment: (options: typeof sheet) => (sheet = options) })
  const done = requestPayment({} as SignedPayment, orderNo).catch(() => {})
  return { pay: () => (sheet.success(), done), decline: () => (sheet.fail(), done) }
}

it('regards an order as possibly paid if the page was reloaded while its payment was collected', async () => {
  collect('P2')
  // The visitor looks up a code in another app, and takes their time.
  go(false)
  pass(20)
  await restart()
  pass(4)
  expect(mayBePaid('P2')).toBe(true)
  pass(1)
  expect(mayBePaid('P2')).toBe(false)
})

it('regards a declined payment as not made, unless the order may have been paid in another app', async () => {
  for (const orderNo of ['P1', 'P2']) await collect(orderNo).decline()
  expect([mayBePaid('P1'), mayBePaid('P2')]).toEqual([true, false])
  vi.stubGlobal('wx', undefined)
  await expect(requestPayment({} as SignedPayment, 'P2')).rejects.toThrow()
  expect(mayBePaid('P2')).toBe(false)
  await collect('P2').pay()
  expect(isBeingBooked('P2')).toBe(true)
})

it('tells a page that was open before the payment, even if it can’t reload its order', async () => {
  const isPaid = computed(() => isBeingBooked('P2'))
  expect(isPaid.value).toBe(false)
  await collect('P2').pay()
  expect(isPaid.value).toBe(true)
})
