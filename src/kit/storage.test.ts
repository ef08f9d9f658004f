import { afterEach, expect, it, vi } from 'vitest'
import { getStorage, removeStorage, setStorage } from './storage'

vi.mock('./errors')
afterEach(() => vi.unstubAllGlobals())

const refuse = () => {
  throw new DOMException('', 'QuotaExceededError')
}

it.each([
  ['full', { getItem: () => '"of the last visitor"', setItem: refuse, removeItem: () => {} }],
  ['forbidden', { getItem: refuse, setItem: refuse, removeItem: refuse }],
])('keeps a value until the app is closed where storage is %s', (_, storage) => {
  vi.stubGlobal('localStorage', storage)
  setStorage('token', 'abc')
  expect(getStorage('token')).toBe('abc')
  removeStorage('token')
  expect(getStorage('token')).not.toBe('abc')
})
