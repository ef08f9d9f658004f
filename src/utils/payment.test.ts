import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { mayBePaid, noteHandOver } from './payment'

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
