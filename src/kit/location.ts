import { settings } from '@/settings'
import { toGcj02 } from './gcj02'
import { letChoose, loadForPage } from './overlay'
import { hasPermission } from './permission'
import { getPlatform, isApp } from './system'
import { soon } from './turns'
import { showDialog, showToast } from './ui'

/** All coordinates of the app are GCJ-02, the system of Chinese maps. */
export interface Point {
  latitude: number
  longitude: number
}

/** The place of a record, which may have none, or have it as text. */
export function pointOf(record: { latitude?: unknown; longitude?: unknown } | null | undefined): Point | undefined {
  const latitude = Number(record?.latitude)
  const longitude = Number(record?.longitude)
  return latitude && longitude ? { latitude, longitude } : undefined
}

export interface Position extends Point {
  /** In metres. */
  accuracy: number
}

const ROUGH_M = 300

/** Nobody can tell by it who stands at a place: the visitor allows no more, or there are walls around them. */
export const isRough = ({ accuracy = 0 }: Partial<Position>): boolean => accuracy > ROUGH_M

export interface Place extends Point {
  name: string
  address: string
}

const PATIENCE_MS = 10_000
/** The phone may answer with a position of so long ago. */
const RECENT_MS = 30_000

export interface Asking {
  /** Only where the visitor is at this moment counts. */
  now?: boolean
  /** The visitor has tapped for it. */
  tapped?: boolean
}

/**
 * Where the visitor is. Rejects whenever that can't be told: refused, switched off, no signal. After that a phone puts
 * its own question once more only to who has `tapped`, or needs to know it `now`.
 */
export async function getPosition({ now = false, tapped = false }: Asking = {}): Promise<Position> {
  const [latitude, longitude] = settings.TRY_POSITION
  if (!isApp() && latitude !== undefined && longitude !== undefined) return { latitude, longitude, accuracy: 10 }
  const options = { enableHighAccuracy: true, timeout: PATIENCE_MS, maximumAge: now ? 0 : RECENT_MS }
  const { coords } = await (isApp() ? askPhone(options, now || tapped) : askBrowser(options))
  return { ...toGcj02(coords), accuracy: coords.accuracy }
}

/** Why the phone has told no position before. */
let failure: unknown

async function askPhone(options: PositionOptions, mayAskVisitor: boolean) {
  const { Geolocation } = await import('@capacitor/geolocation')
  // Other than the position, this never makes the phone ask the visitor. It rejects where location is switched off.
  const allowed = await Geolocation.checkPermissions().catch(() => undefined)
  const isAllowed = allowed?.coarseLocation === 'granted'
  if (failure && !isAllowed && !mayAskVisitor) throw failure
  // Who lets the app know only roughly where they are would be asked for more.
  const enableHighAccuracy = !isAllowed || allowed?.location === 'granted'
  try {
    return await Geolocation.getCurrentPosition({ ...options, enableHighAccuracy })
  } catch (error) {
    failure = error
    throw error
  }
}

const askBrowser = (options: PositionOptions) =>
  new Promise<GeolocationPosition>((resolve, reject) =>
    navigator.geolocation.getCurrentPosition(resolve, reject, options),
  )

/** The map apps of Android phones, and at last whatever shows places there. */
const androidMaps = [
  'androidamap://viewMap?sourceApplication={app}&poiname={name}&lat={latitude}&lon={longitude}&dev=0',
  'baidumap://map/marker?location={latitude},{longitude}&title={name}&content={address}&coord_type=gcj02&src={app}',
  'qqmap://map/marker?marker=coord:{latitude},{longitude};title:{name};addr:{address}&referer={app}',
  'geo:{latitude},{longitude}?z={scale}&q={latitude},{longitude}({name})',
]
const iosMaps = ['maps://?ll={latitude},{longitude}&q={name}&z={scale}']

/** Shows a place in the phone's map app, from where it leads the way; in a browser on the map's web page. */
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
  // Browsers open a window only for a tap; a page that was opened without one asks for it here.
  if (window.open(page)) return
  if (await showDialog({ title: place.name, content: '在地图中查看该位置', confirmText: '打开地图' })) window.open(page)
}

/** Puts values into the {places} of an address. */
export const fillAddress = (address: string, values: object) =>
  address.replace(/\{(\w+)\}/g, (_, key) => encodeURIComponent((values as Record<string, string>)[key] ?? ''))

const refusals: unknown[] = [1, ...['03', '07', '08', '09', '17'].map((end) => `OS-PLUG-GLOC-00${end}`)]

/** There is no position because the visitor has refused it, or has switched location off. */
export const isRefusal = (error: unknown): boolean => refusals.includes((error as { code?: unknown } | undefined)?.code)

const FIX_MS = 2000

/** Where the visitor is; nothing where that can't be found out soon. Rejects where they have refused it. */
async function findForMap(): Promise<Position | undefined> {
  const isAllowed = await hasPermission('location').catch(() => false)
  const position = getPosition({ tapped: true }).catch((error) => {
    if (isRefusal(error)) throw error
    return undefined
  })
  // Who is asked for it first takes their time.
  return isAllowed ? soon(position, FIX_MS) : position
}

/**
 * Lets the visitor choose a place on a map, which begins where they are, or `elsewhere` where the phone doesn't find
 * them. Resolves with nothing when they change their mind; rejects where their position `isRefusal`, or there is no map.
 */
export async function choosePlace(elsewhere: Point): Promise<Place | undefined> {
  const loaded = await loadForPage(() => Promise.all([import('./PlaceChooser.vue'), findForMap()]))
  if (!loaded) return undefined
  const [{ default: PlaceChooser }, found] = loaded
  return letChoose(PlaceChooser, found && isRough(found) ? { elsewhere: found } : { visitor: found, elsewhere })
}
