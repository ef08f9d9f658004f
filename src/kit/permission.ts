import { getPlatform, isApp } from './system'
import { showToast } from './ui'

/** What the system lets the app do. Ask before the first use, and say why: a second refusal on Android is for good. */
export type Permission = 'photos' | 'location'

type State = 'granted' | 'prompt' | 'prompt-with-rationale' | 'denied'
/** Every plugin that needs a permission has these two, though not all declare them. */
interface Asker {
  checkPermissions(): Promise<Record<string, State>>
  requestPermissions(wanted: { permissions: string[] }): Promise<Record<string, State>>
}

/** The plugin that asks for a permission, and its names for it, of which one is enough. */
async function findAsker(permission: Permission): Promise<{ asker: Asker; names: string[] }> {
  if (permission === 'location') {
    const { Geolocation } = await import('@capacitor/geolocation')
    // Some visitors let the app know only roughly where they are.
    return { asker: Geolocation as unknown as Asker, names: ['location', 'coarseLocation'] }
  }
  const { Camera } = await import('@capacitor/camera')
  return { asker: Camera as unknown as Asker, names: ['readExternalStorage'] }
}

/**
 * Whether the album can be opened without the app's asking. iPhones ask by themselves, and from version 13 on Android's
 * chooser hands over just what the visitor chooses.
 */
async function isAlbumOpen(): Promise<boolean> {
  if (getPlatform() === 'ios') return true
  const { Device } = await import('@capacitor/device')
  return ((await Device.getInfo()).androidSDKVersion ?? 0) >= 33
}

/** Location is switched off for the whole phone, which then doesn't tell what this app may do. */
export const isLocationOff = (error: unknown): boolean =>
  (error as { code?: unknown } | undefined)?.code === 'OS-PLUG-GLOC-0007'

/** Whether the app may do it without asking. Rejects where that can't be told, as while location is switched off. */
export async function hasPermission(permission: Permission): Promise<boolean> {
  if (isApp()) {
    if (permission === 'photos' && (await isAlbumOpen())) return true
    const { asker, names } = await findAsker(permission)
    const states = await asker.checkPermissions()
    return names.some((name) => states[name] === 'granted')
  }
  if (permission === 'photos') return true
  return (await navigator.permissions.query({ name: 'geolocation' })).state === 'granted'
}

/** 'blocked': refused for good; only the system's settings can change it. */
export async function requestPermission(permission: Permission): Promise<'granted' | 'refused' | 'blocked'> {
  if (getPlatform() !== 'android') return 'granted'
  const { asker, names } = await findAsker(permission)
  const answer = await asker.requestPermissions({ permissions: names })
  const states = names.map((name) => answer[name])
  if (states.includes('granted')) return 'granted'
  return states.includes('denied') ? 'blocked' : 'refused'
}

/** The app's own page in the system's settings, where its permissions stand. */
export async function openAppSettings(): Promise<void> {
  if (!isApp()) return showToast('请在浏览器的网站设置中开启权限')
  const { AndroidSettings, IOSSettings, NativeSettings } = await import('capacitor-native-settings')
  await NativeSettings.open({ optionAndroid: AndroidSettings.ApplicationDetails, optionIOS: IOSSettings.App })
}
