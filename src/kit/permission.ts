import { getPlatform, isApp } from './system'
import { showToast } from './ui'

/** The system's permissions. Request one before its first use, and say why: on Android a second refusal is final. */
export type Permission = 'photos' | 'location'

type State = 'granted' | 'prompt' | 'prompt-with-rationale' | 'denied'
/** Every plugin that needs a permission has these two methods, though not all declare them. */
interface Asker {
  checkPermissions(): Promise<Record<string, State>>
  requestPermissions(wanted: { permissions: string[] }): Promise<Record<string, State>>
}

/** Returns the plugin that requests a permission, and the plugin's names for it. One of them is enough. */
async function findAsker(permission: Permission): Promise<{ asker: Asker; names: string[] }> {
  if (permission === 'location') {
    const { Geolocation } = await import('@capacitor/geolocation')
    // Some visitors share only a rough position.
    return { asker: Geolocation as unknown as Asker, names: ['location', 'coarseLocation'] }
  }
  const { Camera } = await import('@capacitor/camera')
  return { asker: Camera as unknown as Asker, names: ['readExternalStorage'] }
}

/**
 * Whether the album can be opened without requesting a permission. iPhones ask by themselves, and from version 13 on,
 * Android's picker hands over only what the visitor chooses.
 */
async function isAlbumOpen(): Promise<boolean> {
  if (getPlatform() === 'ios') return true
  const { Device } = await import('@capacitor/device')
  return ((await Device.getInfo()).androidSDKVersion ?? 0) >= 33
}

/** Whether location is switched off for the whole phone, which then doesn't report this app's permission. */
export const isLocationOff = (error: unknown): boolean =>
  (error as { code?: unknown } | undefined)?.code === 'OS-PLUG-GLOC-0007'

/** Whether the app already has the permission. Rejects if that is unknown, as while location is switched off. */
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

/** 'blocked': refused for good. Only the system's settings can change that. */
export async function requestPermission(permission: Permission): Promise<'granted' | 'refused' | 'blocked'> {
  if (getPlatform() !== 'android') return 'granted'
  const { asker, names } = await findAsker(permission)
  const answer = await asker.requestPermissions({ permissions: names })
  const states = names.map((name) => answer[name])
  if (states.includes('granted')) return 'granted'
  return states.includes('denied') ? 'blocked' : 'refused'
}

/** Opens the app's own page in the system's settings, which lists its permissions. */
export async function openAppSettings(): Promise<void> {
  if (!isApp()) return showToast('请在浏览器的网站设置中开启权限')
  const { AndroidSettings, IOSSettings, NativeSettings } = await import('capacitor-native-settings')
  await NativeSettings.open({ optionAndroid: AndroidSettings.ApplicationDetails, optionIOS: IOSSettings.App })
}
