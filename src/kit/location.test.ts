import { afterEach, beforeEach, expect, it, vi } from 'vitest'

const phone = vi.hoisted(() => ({
  checkPermissions: vi.fn(),
  requestPermissions: vi.fn(),
  getCurrentPosition: vi.fn(),
  watchPosition: vi.fn(),
  clearWatch: vi.fn(),
}))
vi.mock('@capacitor/geolocation', () => ({ Geolocation: phone }))
vi.mock('./PlaceChooser.vue', () => ({ default: {} }))
/** Returns where the map for choosing a place starts. */
const letChoose = (_: unknown, begin: object) => begin
vi.mock('./overlay', () => ({ loadForPage: (load: () => unknown) => load(), letChoose }))

const answers = (code: string) => Promise.reject(Object.assign(new Error(code), { code }))
const found = { coords: { latitude: 27.7, longitude: 109.2, accuracy: 20 } }
const may = (location: string, coarseLocation = location) =>
  phone.checkPermissions.mockImplementation(async () => ({ location, coarseLocation }))

let getPosition: typeof import('./location').getPosition
let choosePlace: typeof import('./location').choosePlace
beforeEach(async () => {
  vi.resetModules()
  vi.resetAllMocks()
  startOn('android')
  ;({ getPosition, choosePlace } = await import('./location'))
})
afterEach(() => {
  vi.useRealTimers()
  Reflect.deleteProperty(window, 'Capacitor')
})

const startOn = (platform: string) => Object.assign(window, { Capacitor: { getPlatform: () => platform } })

it.each([
  ['location is switched off', () => phone.checkPermissions.mockImplementation(() => answers('OS-PLUG-GLOC-0007'))],
  ['they have refused it', () => may('denied')],
  ['they have closed the dialog', () => may('prompt')],
])('asks the visitor only once if %s, except after a tap or for a position `now`', async (_, refuse) => {
  refuse()
  phone.getCurrentPosition.mockImplementation(() => answers('OS-PLUG-GLOC-0009'))
  const asked = async (asking?: Parameters<typeof getPosition>[0]) => {
    await expect(getPosition(asking)).rejects.toMatchObject({ code: 'OS-PLUG-GLOC-0009' })
    return phone.getCurrentPosition.mock.calls.length
  }
  expect([await asked(), await asked(), await asked({ tapped: true }), await asked({ now: true })]).toEqual([
    1, 1, 2, 3,
  ])

  // The visitor has allowed it in the system's settings.
  may('granted')
  phone.getCurrentPosition.mockResolvedValue(found)
  expect(await getPosition()).toMatchObject({ accuracy: 20 })
})

it.each([
  ['an exact position', 'granted', 'granted', true],
  ['a rough position', 'denied', 'granted', false],
  ['an exact position if they haven’t decided yet', 'prompt', 'prompt', true],
])('requests only the accuracy that the visitor allows: %s', async (_, exact, rough, enableHighAccuracy) => {
  may(exact, rough)
  phone.getCurrentPosition.mockResolvedValue(found)
  await getPosition()
  expect(phone.getCurrentPosition).toHaveBeenCalledWith(expect.objectContaining({ enableHighAccuracy }))
})

/** An iPhone's report after `after` seconds: a position's accuracy and age in seconds, or an error. */
type Report = [after: number, accuracy: number, age?: number] | [after: number, code: string]

it.each<[string, Report[], number | string, number, Parameters<typeof getPosition>[0]?, number?]>([
  [
    'skips an old position and takes the first exact one',
    [
      [1, 20, 40],
      [2, 800],
      [5, 90],
    ],
    90,
    5,
  ],
  [
    'takes no position from before the tap',
    [
      [1, 20, 2],
      [3, 50],
    ],
    50,
    3,
    { now: true },
  ],
  [
    'takes the best one 10 s after the first',
    [
      [2, 800],
      [4, 300],
      [6, 500],
    ],
    300,
    12,
  ],
  [
    'keeps looking after an error',
    [
      [1, 'OS-PLUG-GLOC-0002'],
      [3, 50],
    ],
    50,
    3,
  ],
  [
    'skips an invalid position',
    [
      [1, -1],
      [3, 50],
    ],
    50,
    3,
  ],
  [
    'prefers any new position to a rough one from earlier',
    [
      [1, 800, 900],
      [19, 2000],
    ],
    2000,
    29,
  ],
  [
    'takes a rough position from earlier if there is no other, even for `now`, and returns its age',
    [[1, 2000, 900]],
    2000,
    20,
    { now: true },
    900_000,
  ],
  ['skips a rough position from hours ago', [[1, 2000, 7200]], 'OS-PLUG-GLOC-0010', 20],
  ['ends with a refusal', [[1, 'OS-PLUG-GLOC-0003']], 'OS-PLUG-GLOC-0003', 1],
  ['ends with the plugin’s time limit', [[15, 'OS-PLUG-GLOC-0010']], 'OS-PLUG-GLOC-0010', 15],
  ['ends without any report', [], 'OS-PLUG-GLOC-0010', 20],
])('%s on an iPhone, and stops the watch', async (_, reports, result, seconds, asking, ageMs) => {
  vi.useFakeTimers()
  startOn('ios')
  may('granted')
  phone.clearWatch.mockResolvedValue(undefined)
  phone.watchPosition.mockImplementation(async (_options, callback) => {
    for (const [after, told, age = 0] of reports) {
      const coords = { ...found.coords, accuracy: told }
      setTimeout(() => {
        if (typeof told === 'string') callback(null, { code: told })
        else callback({ timestamp: Date.now() - age * 1000, coords })
      }, after * 1000)
    }
    return '7'
  })
  const start = Date.now()
  const asked = getPosition(asking).then(
    ({ accuracy, age }) => [accuracy, Date.now() - start, age],
    ({ code }) => [code, Date.now() - start, undefined],
  )
  await vi.advanceTimersByTimeAsync(60_000)
  expect(await asked).toEqual([result, seconds * 1000, ageMs])
  expect(phone.clearWatch.mock.calls).toEqual([[{ id: '7' }]])
})

it('begins again when a visitor returns to the app before an iPhone has been located', async () => {
  vi.useFakeTimers()
  startOn('ios')
  may('granted')
  const positionOf = (accuracy: number) => ({ timestamp: Date.now(), coords: { ...found.coords, accuracy } })
  let report: (position: object | null) => void = () => {}
  phone.watchPosition.mockImplementation(async ({ timeout }, callback) => {
    report = callback
    setTimeout(callback, timeout, null, { code: 'OS-PLUG-GLOC-0010' })
    return '7'
  })
  const isHidden = vi.spyOn(document, 'hidden', 'get')
  const hide = (value: boolean) => {
    isHidden.mockReturnValue(value)
    document.dispatchEvent(new Event('visibilitychange'))
  }
  const asked = getPosition().catch(({ code }) => code)
  await vi.advanceTimersByTimeAsync(5000)
  report(positionOf(150))
  const earlier = positionOf(20)
  hide(true)
  await vi.advanceTimersByTimeAsync(600_000)
  hide(false)
  report(earlier)
  await vi.advanceTimersByTimeAsync(15_000)
  report(positionOf(90))
  expect(await asked).toMatchObject({ accuracy: 90 })
})

it('doesn’t let visitors who share only a rough position wait for an exact one again, except after a tap', async () => {
  vi.useFakeTimers()
  startOn('ios')
  may('granted')
  phone.watchPosition.mockImplementation(async (_options, callback) => {
    callback({ timestamp: Date.now() - 900_000, coords: { ...found.coords, accuracy: 5000 } })
    return '7'
  })
  const seconds = async (asking?: Parameters<typeof getPosition>[0]) => {
    const start = Date.now()
    const asked = getPosition(asking).then(
      () => (Date.now() - start) / 1000,
      ({ code }) => code,
    )
    await vi.advanceTimersByTimeAsync(20_000)
    return asked
  }
  // The map for choosing a place doesn't wait for the full time.
  expect(await seconds({ tapped: true, timeout: 3000 })).toBe(3)
  expect([await seconds(), await seconds(), await seconds({ now: true })]).toEqual([20, 2, 2])
  expect(await seconds({ now: true, tapped: true })).toBe(20)
  // The last position is too old, and the next one takes the phone longer than usual.
  phone.watchPosition.mockImplementationOnce(async (_options, callback) => {
    const coords = { ...found.coords, accuracy: 5000 }
    setTimeout(() => callback({ timestamp: Date.now(), coords }), 3000)
    return '7'
  })
  expect(await seconds()).toBe(5)
  phone.watchPosition.mockResolvedValueOnce('7')
  expect([await seconds(), await seconds()]).toEqual(['OS-PLUG-GLOC-0010', 20])
})

it('starts the time limit of an iPhone when the visitor has answered its question', async () => {
  vi.useFakeTimers()
  startOn('ios')
  may('prompt')
  phone.requestPermissions.mockImplementation(() => new Promise((resolve) => setTimeout(resolve, 50_000)))
  phone.watchPosition.mockImplementation(async (_options, callback) => {
    setTimeout(() => callback({ ...found, timestamp: Date.now() }), 15_000)
    return '7'
  })
  const asked = getPosition()
  await vi.advanceTimersByTimeAsync(65_000)
  expect(await asked).toMatchObject({ accuracy: 20 })
})

it('gives up if an iPhone never shows its question', async () => {
  vi.useFakeTimers()
  startOn('ios')
  may('prompt')
  phone.requestPermissions.mockReturnValue(new Promise(() => {}))
  phone.watchPosition.mockResolvedValue('7')
  const asked = getPosition().catch(({ code }) => code)
  await vi.advanceTimersByTimeAsync(80_000)
  expect(await asked).toBe('OS-PLUG-GLOC-0010')
})

it('opens the map for choosing a place after 2 s, at the best position that an iPhone has found', async () => {
  vi.useFakeTimers()
  startOn('ios')
  may('granted')
  phone.watchPosition.mockImplementation(async (_options, callback) => {
    const coords = { ...found.coords, accuracy: 165 }
    setTimeout(() => callback({ timestamp: Date.now(), coords }), 1500)
    return '7'
  })
  const start = Date.now()
  const opened = choosePlace({ latitude: 1, longitude: 1 }).then((begin) => [begin, Date.now() - start])
  await vi.advanceTimersByTimeAsync(10_000)
  expect(await opened).toMatchObject([{ visitor: { accuracy: 165 } }, 2000])
})

it('reports that location is switched off if the phone, which lacks Google’s services, only runs out of time', async () => {
  phone.checkPermissions.mockImplementation(() => answers('OS-PLUG-GLOC-0007'))
  phone.getCurrentPosition.mockImplementation(() => answers('OS-PLUG-GLOC-0010'))
  await expect(getPosition()).rejects.toMatchObject({ code: 'OS-PLUG-GLOC-0007' })
  // The visitor has switched it on while the phone was looking for them.
  phone.getCurrentPosition.mockImplementation(() => {
    may('granted')
    return answers('OS-PLUG-GLOC-0010')
  })
  await expect(getPosition({ tapped: true })).rejects.toMatchObject({ code: 'OS-PLUG-GLOC-0010' })
})

it('sets a shorter time limit if location may be switched off', async () => {
  phone.checkPermissions.mockImplementation(() => answers('OS-PLUG-GLOC-0007'))
  phone.getCurrentPosition.mockResolvedValue(found)
  await getPosition()
  may('granted')
  await getPosition()
  expect(phone.getCurrentPosition.mock.calls.map(([{ timeout }]) => timeout)).toEqual([10_000, 20_000])
})
