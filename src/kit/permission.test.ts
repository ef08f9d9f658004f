import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { hasPermission, requestPermission } from './permission'

const phone = vi.hoisted(() => ({ version: 0, states: {} as Record<string, string>, asked: [] as string[] }))

vi.mock('@capacitor/device', () => ({ Device: { getInfo: async () => ({ androidSDKVersion: phone.version }) } }))
const asker = vi.hoisted(() => ({
  checkPermissions: async () => phone.states,
  requestPermissions: async ({ permissions }: { permissions: string[] }) => {
    phone.asked = permissions
    return phone.states
  },
}))
vi.mock('@capacitor/camera', () => ({ Camera: asker }))
vi.mock('@capacitor/geolocation', () => ({ Geolocation: asker }))

beforeEach(() => Object.assign(window, { Capacitor: { getPlatform: () => 'android' } }))
afterEach(() => Reflect.deleteProperty(window, 'Capacitor'))

it.each([
  ['granted', 'granted'],
  ['prompt-with-rationale', 'refused'],
  ['denied', 'blocked'],
])('reads Android’s response to a request for the album: %s', async (state, outcome) => {
  Object.assign(phone, { version: 32, states: { readExternalStorage: state } })
  expect(await requestPermission('photos')).toBe(outcome)
  expect(phone.asked).toEqual(['readExternalStorage'])
})

it('needs a permission for the album only up to Android 12', async () => {
  Object.assign(phone, { version: 32, states: { readExternalStorage: 'prompt' } })
  expect(await hasPermission('photos')).toBe(false)
  phone.version = 33
  expect(await hasPermission('photos')).toBe(true)
})

it.each([
  [{ location: 'granted', coarseLocation: 'granted' }, true],
  [{ location: 'prompt', coarseLocation: 'granted' }, true],
  [{ location: 'denied', coarseLocation: 'denied' }, false],
])('has the location permission if the visitor shares at least a rough position', async (states, may) => {
  phone.states = states
  expect(await hasPermission('location')).toBe(may)
})
