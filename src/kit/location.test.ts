import { afterEach, beforeEach, expect, it, vi } from 'vitest'

const phone = vi.hoisted(() => ({
  checkPermissions: vi.fn(),
  getCurrentPosition: vi.fn(),
}))
vi.mock('@capacitor/geolocation', () => ({ Geolocation: phone }))

const answers = (code: string) => Promise.reject(Object.assign(new Error(code), { code }))
const found = { coords: { latitude: 27.7, longitude: 109.2, accuracy: 20 } }
const may = (location: string, coarseLocation = location) =>
  phone.checkPermissions.mockImplementation(async () => ({ location, coarseLocation }))

let getPosition: typeof import('./location').getPosition
beforeEach(async () => {
  vi.resetModules()
  vi.resetAllMocks()
  Object.assign(window, { Capacitor: { getPlatform: () => 'android' } })
  ;({ getPosition } = await import('./location'))
})
afterEach(() => Reflect.deleteProperty(window, 'Capacitor'))

it.each([
  ['location is switched off', () => phone.checkPermissions.mockImplementation(() => answers('OS-PLUG-GLOC-0007'))],
  ['they have refused it', () => may('denied')],
  ['they have closed the question', () => may('prompt')],
])('has the phone ask the visitor once where %s, and then only where it matters', async (_, refuse) => {
  refuse()
  phone.getCurrentPosition.mockImplementation(() => answers('OS-PLUG-GLOC-0009'))
  const asked = async (asking?: Parameters<typeof getPosition>[0]) => {
    await expect(getPosition(asking)).rejects.toMatchObject({ code: 'OS-PLUG-GLOC-0009' })
    return phone.getCurrentPosition.mock.calls.length
  }
  expect([await asked(), await asked(), await asked({ tapped: true }), await asked({ now: true })]).toEqual([
    1, 1, 2, 3,
  ])

  // They have allowed it in the system's settings.
  may('granted')
  phone.getCurrentPosition.mockResolvedValue(found)
  expect(await getPosition()).toMatchObject({ accuracy: 20 })
})

it.each([
  ['an exact position', 'granted', 'granted', true],
  ['a rough one', 'denied', 'granted', false],
  ['nothing yet', 'prompt', 'prompt', true],
])('asks who allows %s for no more', async (_, exact, rough, enableHighAccuracy) => {
  may(exact, rough)
  phone.getCurrentPosition.mockResolvedValue(found)
  await getPosition()
  expect(phone.getCurrentPosition).toHaveBeenCalledWith(expect.objectContaining({ enableHighAccuracy }))
})
