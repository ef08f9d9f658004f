import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useStore } from '@/store'
import type { UserInfo } from '@/store'
import { signOut } from './session'
import { visitorNotes } from './visitorNotes'

const HOUR_MS = 3600_000
const signIn = (id: string) => useStore().setUserInfo({ id } as UserInfo)

beforeEach(() => {
  vi.useFakeTimers()
  localStorage.clear()
  setActivePinia(createPinia())
  signIn('1001')
})
afterEach(() => void vi.useRealTimers())

it.each([
  ['is read until it expires', () => vi.setSystemTime(Date.now() + HOUR_MS - 1), 'sent'],
  ['isn’t read once it has expired', () => vi.setSystemTime(Date.now() + HOUR_MS), undefined],
  ['is read after the clock was set back', () => vi.setSystemTime(Date.now() - 10 * HOUR_MS), 'sent'],
  ['isn’t read for another visitor', () => signIn('1002'), undefined],
  ['outlives the session', () => (useStore().logout(), signIn('1001')), 'sent'],
  ['outlives a sign-out', () => (signOut(), signIn('1001')), 'sent'],
])('a note %s', (_, happen, found) => {
  const notes = visitorNotes<string>('order', HOUR_MS)
  notes.write('7', 'sent')
  happen()
  expect(notes.read('7')).toBe(found)
})

it('expires a note that was written by a clock that was far ahead', () => {
  const notes = visitorNotes<string>('order', HOUR_MS)
  notes.write('7', 'sent')
  vi.setSystemTime(Date.now() - 10 * HOUR_MS)
  notes.read('7')
  vi.setSystemTime(Date.now() + HOUR_MS)
  expect(notes.read('7')).toBeUndefined()
})

it('ignores a `letsPass` note whose time is in the future', () => {
  const notes = visitorNotes<true>('redeeming', HOUR_MS, { letsPass: true })
  notes.write('7', true)
  expect(notes.read('7')).toBe(true)
  vi.setSystemTime(Date.now() - 1)
  expect(notes.read('7')).toBeUndefined()
})

it('saves notes after the session for the visitor who was signed in, and deletes expired notes', () => {
  const notes = visitorNotes<string>('order', HOUR_MS)
  notes.write('7', 'sent')
  useStore().logout()
  vi.setSystemTime(Date.now() + HOUR_MS)
  notes.write('8', 'paid')
  signIn('1001')
  expect(notes.read('8')).toBe('paid')
  expect(Object.keys(localStorage).filter((key) => key.startsWith('order/'))).toHaveLength(1)
})
