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
  ['while the visitor is still there', true, () => {}],
  ['soon after they have come back', true, () => (go(false), pass(4))],
  ['no longer once it would have been booked', false, () => (go(false), pass(5))],
  ['no longer for who comes back again and again', false, () => (go(false), pass(3), go(true), go(false), pass(3))],
  ['soon after the phone has ended the app and it was started anew', true, () => restart().then(() => pass(4))],
  ['no longer when that was a while ago', false, () => restart().then(() => pass(5))],
])('regards an order handed over half an hour ago as possibly paid: %s', async (_, isOpen, happen) => {
  pass(30)
  await happen()
  expect(mayBePaid('P1')).toBe(isOpen)
})

async function restart() {
  vi.resetModules()
  await import('./payment')
}
