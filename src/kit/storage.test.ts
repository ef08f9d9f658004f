import { afterEach, expect, it, vi } from 'vitest'
import { readSession, sessionKeys, writeSession } from './session'
import { getStorage, setStorage, storageKeys } from './storage'

vi.mock('./errors')
afterEach(() => vi.unstubAllGlobals())

const refuse = () => {
  throw new DOMException('', 'QuotaExceededError')
}
const full = { getItem: () => '"of the last visitor"', setItem: refuse }
const forbidden = { getItem: refuse, setItem: refuse }

it.each([
  ['the phone’s storage is full', 'localStorage', full, getStorage, setStorage, storageKeys],
  ['the phone’s storage is forbidden', 'localStorage', forbidden, getStorage, setStorage, storageKeys],
  ['the session’s storage is full', 'sessionStorage', full, readSession, writeSession, sessionKeys],
  ['the session’s storage is forbidden', 'sessionStorage', forbidden, readSession, writeSession, sessionKeys],
] as const)('keeps a value until the app is closed if %s', (_, name, storage, read, write, keys) => {
  const removeItem = vi.fn()
  vi.stubGlobal(name, { ...storage, removeItem })
  write('token', 'abc')
  expect([read('token'), keys('tok')]).toEqual(['abc', ['token']])
  // The previous value must not come back after a restart.
  expect(removeItem).toHaveBeenCalledWith('token')
  write('token', undefined)
  expect([read('token') === 'abc', keys('tok')]).toEqual([false, []])
})
