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

/** The plugin that asks for a permission, and its name for it. */
async function findAsker(permission: Permission): Promise<{ asker: Asker; name: string }> {
  if (permission === 'location') {
    const { Geolocation } = await import('@capacitor/geolocation')
    return { asker: Geolocation as unknown as Asker, name: 'location' }
  }
  const { Camera } = await import('@capacitor/camera')
  return { asker: Camera as unknown as Asker, name: 'readExternalStorage' }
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

/** Whether the app may do it without asking. */
export async function hasPermission(permission: Permission): Promise<boolean> {
  if (isApp()) {
    if (permission === 'photos' && (await isAlbumOpen())) return true
    const { asker, name } = await findAsker(permission)
    try {
      return (await asker.checkPermissions())[name] === 'granted'
    } catch (error) {
      // With location switched off for the whole phone, Android doesn't tell what this app may do.
      if ((error as { code?: string }).code === 'OS-PLUG-GLOC-0007') return true
      throw error
    }
  }
  if (permission === 'photos') return true
  return (await navigator.permissions.query({ name: 'geolocation' })).state === 'granted'
}

/** 'blocked': refused for good; only the system's settings can change it. */
export async function requestPermission(permission: Permission): Promise<'granted' | 'refused' | 'blocked'> {
  if (getPlatform() !== 'android') return 'granted'
  const { asker, name } = await findAsker(permission)
  const state = (await asker.requestPermissions({ permissions: [name] }))[name]
  if (state === 'granted') return 'granted'
  return state === 'denied' ? 'blocked' : 'refused'
}

/** The app's own page in the system's settings, where its permissions stand. */
export async function openAppSettings(): Promise<void> {
  if (!isApp()) return showToast('请在浏览器的网站设置中开启权限')
  const { AndroidSettings, IOSSettings, NativeSettings } = await import('capacitor-native-settings')
  await NativeSettings.open({ optionAndroid: AndroidSettings.ApplicationDetails, optionIOS: IOSSettings.App })
}
