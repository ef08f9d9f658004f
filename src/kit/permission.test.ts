import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { requestPermission } from './permission'

const phone = vi.hoisted(() => ({ version: 0, states: {} as Record<string, string>, asked: [] as string[] }))

vi.mock('@capacitor/device', () => ({ Device: { getInfo: async () => ({ androidSDKVersion: phone.version }) } }))
const asker = vi.hoisted(() => ({
  requestPermissions: async ({ permissions }: { permissions: string[] }) => {
    phone.asked = permissions
    return phone.states
  },
}))
vi.mock('@capacitor-community/media', () => ({ Media: asker }))
vi.mock('@capacitor/camera', () => ({ Camera: asker }))

beforeEach(() => Object.assign(window, { Capacitor: { getPlatform: () => 'android' } }))
afterEach(() => Reflect.deleteProperty(window, 'Capacitor'))

it.each([
  // READ_EXTERNAL_STORAGE up to Android 12, READ_MEDIA_IMAGES from 13 on.
  [32, 'readExternalStorage', 'granted', 'granted'],
  [33, 'publicStorage13Plus', 'granted', 'granted'],
  [33, 'publicStorage13Plus', 'prompt-with-rationale', 'refused'],
  [33, 'publicStorage13Plus', 'denied', 'blocked'],
])('Android with SDK %i, asked for %s, says %s', async (version, name, state, outcome) => {
  Object.assign(phone, { version, states: { [name]: state } })
  expect(await requestPermission('photos')).toBe(outcome)
  expect(phone.asked).toEqual([name])
})
