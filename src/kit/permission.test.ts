import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { requestPermission } from './permission'

const phone = vi.hoisted(() => ({ version: 0, states: {} as Record<string, string>, asked: [] as string[] }))

vi.mock('@capacitor/device', () => ({ Device: { getInfo: async () => ({ androidSDKVersion: phone.version }) } }))
vi.mock('@capacitor-community/media', () => ({
  Media: {
    requestPermissions: async ({ permissions }: { permissions: string[] }) => {
      phone.asked = permissions
      return phone.states
    },
  },
}))

beforeEach(() => Object.assign(window, { Capacitor: { getPlatform: () => 'android' } }))
afterEach(() => Reflect.deleteProperty(window, 'Capacitor'))

const never = 'denied'
it.each([
  // READ_EXTERNAL_STORAGE up to Android 12, READ_MEDIA_IMAGES from 13 on. Each says no for the other's versions.
  [32, { publicStorage: 'granted', publicStorage13Plus: never }, 'granted'],
  [33, { publicStorage: never, publicStorage13Plus: 'granted' }, 'granted'],
  [33, { publicStorage: never, publicStorage13Plus: 'prompt-with-rationale' }, 'refused'],
  [33, { publicStorage: never, publicStorage13Plus: 'denied' }, 'blocked'],
  [32, { publicStorage: 'denied', publicStorage13Plus: 'granted' }, 'blocked'],
])('Android with SDK %i answers %j: %s', async (version, states, outcome) => {
  Object.assign(phone, { version, states })
  expect(await requestPermission('photos')).toBe(outcome)
  expect(phone.asked).toEqual([version >= 33 ? 'publicStorage13Plus' : 'publicStorage'])
})
