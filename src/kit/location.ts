import type { CallbackID, GeolocationPlugin, Position as PhonePosition } from '@capacitor/geolocation'
import { settings } from '@/settings'
import { toGcj02 } from './gcj02'
import { letChoose, loadForPage } from './overlay'
import { hasPermission } from './permission'
import { getPlatform, isApp } from './system'
import { timeInFront, withTimeout } from './turns'
import { showDialog, showToast } from './ui'

/** All coordinates of the app are GCJ-02, the system of Chinese maps. */
export interface Point {
  latitude: number
  longitude: number
}

/** Returns the coordinates of a record, which may have them as strings. `undefined` if it has none. */
export function pointOf(record: { latitude?: unknown; longitude?: unknown } | null | undefined): Point | undefined {
  const latitude = Number(record?.latitude)
  const longitude = Number(record?.longitude)
  return latitude && longitude ? { latitude, longitude } : undefined
}

/** Whether two points are at most about a hundred metres apart, so that distances stay as they are. */
export const isNear = (a: Point, b: Point): boolean =>
  (['latitude', 'longitude'] as const).every((key) => Math.abs(a[key] - b[key]) < 0.001)

export interface Position extends Point {
  /** In metres. */
  accuracy: number
  /** How long ago the phone was there, in ms. Only given for a rough position from earlier, if there is no other. */
  age?: number
}

const ROUGH_M = 300

/**
 * Whether a position is too rough to show which place the visitor is at. Some visitors share only a rough position, and
 * between walls the phone finds no better one.
 */
export const isRough = ({ accuracy = 0 }: Partial<Position>): boolean => accuracy > ROUGH_M

export interface Place extends Point {
  name: string
  address: string
}

/** GPS alone can take this long. */
const TIMEOUT_MS = 20_000
/** The time limit if location may be switched off for the whole phone. */
const OFF_TIMEOUT_MS = 10_000
/** The maximum age of a position that the phone already has. */
const RECENT_MS = 30_000
/** How long a visitor may take to answer an iPhone's question. */
const READING_MS = 60_000
/** How long an iPhone may go on improving its first position. */
const REFINING_MS = 10_000
/** A position that is this exact, in metres, needn't be improved. */
export const EXACT_M = 100
/** The maximum age of a rough position. iPhones that share only a rough one update it a few times an hour. */
const ROUGH_AGE_MS = 30 * 60_000
const DAY_MS = 86_400_000

export interface LocateOptions {
  /** Accept only the position at this moment. */
  now?: boolean
  /** The visitor has tapped something that needs their position. */
  tapped?: boolean
}

/** For callers that can do without a position. */
interface Limited extends LocateOptions {
  /** The time limit in ms. It starts when the visitor has answered the phone's question. */
  timeout?: number
}

/**
 * Returns the visitor's position. Rejects if it can't be found: refused, switched off, no signal. After a failure, the
 * phone only asks the visitor again if they have `tapped`, or if the position is needed `now`.
 */
export async function getPosition({
  now = false,
  tapped = false,
  timeout = TIMEOUT_MS,
}: Limited = {}): Promise<Position> {
  const [latitude, longitude] = settings.TRY_POSITION
  if (!isApp() && latitude !== undefined && longitude !== undefined) return { latitude, longitude, accuracy: 10 }
  const options = { enableHighAccuracy: true, timeout, maximumAge: now ? 0 : RECENT_MS }
  const found: RawPosition = await (isApp() ? askPhone(options, { now, tapped }) : askBrowser(options))
  return { ...toGcj02(found.coords), accuracy: found.coords.accuracy, age: found.age }
}

/** A position as the phone reports it, in WGS-84. */
type RawPosition = Pick<Position, 'age'> & { coords: Position }

/** The last error of `askPhone`. */
let failure: unknown
/** An iPhone found only a rough position in the full time: the visitor may not share an exact one. */
let isRoughOnly = false

async function askPhone(options: Required<PositionOptions>, { now, tapped }: LocateOptions): Promise<RawPosition> {
  const { Geolocation } = await import('@capacitor/geolocation')
  // Unlike `getCurrentPosition`, this never makes the phone ask the visitor. It rejects if location is switched off;
  // the position is requested all the same, as Android may offer to switch it on.
  const allowed = await Geolocation.checkPermissions().catch(() => undefined)
  const isAllowed = allowed?.coarseLocation === 'granted'
  if (failure && !isAllowed && !now && !tapped) throw failure
  // A visitor who shares only a rough position would be asked for an exact one.
  const enableHighAccuracy = !isAllowed || allowed?.location === 'granted'
  const wanted = {
    ...options,
    enableHighAccuracy,
    timeout: allowed ? options.timeout : Math.min(options.timeout, OFF_TIMEOUT_MS),
  }
  try {
    if (getPlatform() !== 'ios') return await Geolocation.getCurrentPosition(wanted)
    // The time limit begins when the visitor has answered, or after `READING_MS`: if location was off at the first
    // request, and was switched on since then, the plugin neither asks nor responds until the app restarts.
    if (allowed?.location === 'prompt') await Promise.race([Geolocation.requestPermissions(), timeInFront(READING_MS)])
    // A visitor who has tapped may have gone outdoors to be located exactly.
    const isRoughEnough = isRoughOnly && !tapped
    const position = await watchForPosition(Geolocation, wanted, isRoughEnough)
    if (isRoughEnough || wanted.timeout === TIMEOUT_MS) isRoughOnly = isRough(position.coords)
    return position
  } catch (error) {
    isRoughOnly = false
    failure = error
    // Without Google's services, an Android phone on which location is switched off only runs out of time.
    if (!isRefusal(error)) await Geolocation.checkPermissions().catch((off) => (failure = off))
    throw failure
  }
}

const TIMEOUT = 'OS-PLUG-GLOC-0010'

/**
 * Locates an iPhone. A single position often takes it 5 to 15 seconds, while a watch reports one within a second or
 * two, and then better ones. Resolves with the first exact position, or with the best one `REFINING_MS` after the
 * first, or `FIX_MS` if a rough one `isRoughEnough`. If the visitor leaves the app, the search begins again on their
 * return.
 */
async function watchForPosition(
  phone: GeolocationPlugin,
  { enableHighAccuracy, timeout, maximumAge }: Required<PositionOptions>,
  isRoughEnough: boolean,
): Promise<RawPosition> {
  const refining = isRoughEnough ? FIX_MS : REFINING_MS
  let watching: Promise<CallbackID> | undefined
  let timer: ReturnType<typeof setTimeout> | undefined
  let begin = () => {}
  try {
    return await new Promise((resolve, reject) => {
      let oldest = 0
      let best: PhonePosition | undefined
      /** An older, rough position, in case there is no other. */
      let lastKnown: RawPosition | undefined
      const end = (error: unknown, found: RawPosition | undefined = best ?? lastKnown) =>
        found ? resolve(found) : reject(error)
      const endAfter = (ms: number) => {
        clearTimeout(timer)
        timer = setTimeout(end, ms, Object.assign(new Error('The phone has found no position'), { code: TIMEOUT }))
      }
      // When the visitor returns to the app, the time limit is overdue, and what was reported is outdated.
      begin = () => {
        clearTimeout(timer)
        oldest = Date.now() - maximumAge
        best = lastKnown = undefined
        if (!document.hidden) endAfter(timeout)
      }
      begin()
      document.addEventListener('visibilitychange', begin)
      // The plugin's own time limit ends all watches at once, even after the visitor has left the app: don't reach it.
      watching = phone.watchPosition({ enableHighAccuracy, timeout: DAY_MS }, (position, error) => {
        // The watch goes on after other errors.
        if (isRefusal(error) || error?.code === TIMEOUT) return end(error)
        // A negative accuracy marks an invalid position.
        if (!position || position.coords.accuracy < 0) return
        // The first report is often an old position. Some visitors get no other.
        if (position.timestamp < oldest) {
          if (!isRough(position.coords) || position.timestamp < oldest - ROUGH_AGE_MS) return
          lastKnown = { ...position, age: Date.now() - position.timestamp }
          if (isRoughEnough) endAfter(refining)
          return
        }
        // A caller with less time gets the best position within its own limit.
        if (!best && timeout > refining) endAfter(refining)
        if (!best || position.coords.accuracy <= best.coords.accuracy) best = position
        if (position.coords.accuracy <= EXACT_M) resolve(position)
      })
      watching.catch(reject)
    })
  } finally {
    clearTimeout(timer)
    document.removeEventListener('visibilitychange', begin)
    // GPS stays on until the watch is cleared, also after an error.
    void watching?.then((id) => phone.clearWatch({ id })).catch(() => {})
  }
}

const askBrowser = (options: PositionOptions) =>
  new Promise<GeolocationPosition>((resolve, reject) =>
    navigator.geolocation.getCurrentPosition(resolve, reject, options),
  )

/** URLs of Android's map apps. The last one opens any app that shows places. */
const androidMaps = [
  'androidamap://viewMap?sourceApplication={app}&poiname={name}&lat={latitude}&lon={longitude}&dev=0',
  'baidumap://map/marker?location={latitude},{longitude}&title={name}&content={address}&coord_type=gcj02&src={app}',
  'qqmap://map/marker?marker=coord:{latitude},{longitude};title:{name};addr:{address}&referer={app}',
  'geo:{latitude},{longitude}?z={scale}&q={latitude},{longitude}({name})',
]
const iosMaps = ['maps://?ll={latitude},{longitude}&q={name}&z={scale}']

/** Shows a place in the phone's map app, which can navigate there. In a browser, opens the map's web page. */
export async function openPlace({ scale = 18, ...place }: Place & { scale?: number }): Promise<void> {
  if (!pointOf(place)) return showToast('暂无位置信息')
  const fill = (address: string) => fillAddress(address, { ...place, scale, app: settings.NAME })
  if (isApp()) {
    const { AppLauncher } = await import('@capacitor/app-launcher')
    for (const address of getPlatform() === 'ios' ? iosMaps : androidMaps) {
      if ((await AppLauncher.openUrl({ url: fill(address) })).completed) return
    }
  }
  const page = fill(settings.MAP_PAGE)
  // Browsers only open a window after a tap. If the page was opened without one, a dialog asks for it.
  if (window.open(page)) return
  if (await showDialog({ title: place.name, content: '在地图中查看该位置', confirmText: '打开地图' })) window.open(page)
}

/** Replaces the {placeholders} of a URL. */
export const fillAddress = (address: string, values: object) =>
  address.replace(/\{(\w+)\}/g, (_, key) => encodeURIComponent((values as Record<string, string>)[key] ?? ''))

const refusals: unknown[] = [1, ...['03', '07', '08', '09', '17'].map((end) => `OS-PLUG-GLOC-00${end}`)]

/** Whether there is no position because the visitor has refused it or has switched location off. */
export const isRefusal = (error: unknown): boolean => refusals.includes((error as { code?: unknown } | undefined)?.code)

const FIX_MS = 2000
/** The time limit if the phone has to ask the visitor first. */
const FIRST_FIX_MS = 5000

/** Returns the visitor's position, or `undefined` if it can't be found quickly. Rejects if they have refused it. */
async function findForMap(): Promise<Position | undefined> {
  const isAllowed = await hasPermission('location').catch(() => false)
  const timeout = isAllowed ? FIX_MS : FIRST_FIX_MS
  const position = getPosition({ tapped: true, timeout }).catch((error) => {
    if (isRefusal(error)) throw error
    return undefined
  })
  // A visitor who is asked first may take their time. `getPosition` starts its own limit a moment after this one.
  return isAllowed ? withTimeout(position, FIX_MS + 500) : position
}

/**
 * Lets the visitor choose a place on a map. It starts at their position, or at `elsewhere` if the phone can't find
 * them. Resolves with `undefined` if they cancel. Rejects if there is no map, or if they have refused their position
 * (see `isRefusal`).
 */
export async function choosePlace(elsewhere: Point): Promise<Place | undefined> {
  const loaded = await loadForPage(() => Promise.all([import('./PlaceChooser.vue'), findForMap()]))
  if (!loaded) return undefined
  const [{ default: PlaceChooser }, found] = loaded
  return letChoose(PlaceChooser, found && isRough(found) ? { elsewhere: found } : { visitor: found, elsewhere })
}
