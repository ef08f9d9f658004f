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
  const { Device } = await import('@capacitor/device')
  const { androidSDKVersion = 0 } = await Device.getInfo()
  // Since version 13 Android never grants READ_EXTERNAL_STORAGE; pictures have a permission of their own.
  if (androidSDKVersion >= 33) {
    const { Media } = await import('@capacitor-community/media')
    return { asker: Media as unknown as Asker, name: 'publicStorage13Plus' }
  }
  const { Camera } = await import('@capacitor/camera')
  return { asker: Camera as unknown as Asker, name: 'readExternalStorage' }
}

/** Whether the app may do it without asking. */
export async function hasPermission(permission: Permission): Promise<boolean> {
  if (isApp()) {
    // iPhones ask by themselves when the album is opened.
    if (permission === 'photos' && getPlatform() === 'ios') return true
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
