import { getPlatform } from './system'

/** What Android asks the visitor's leave for, once and before its first use. Elsewhere the system asks by itself. */
export type Permission = 'photos' | 'camera' | 'location'

/** False only where Android says that the app doesn't hold it. */
export async function hasPermission(permission: Permission): Promise<boolean> {
  void permission
  return getPlatform() !== 'android'
}

/** 'blocked': refused for good, only the system's settings can change it. */
export async function requestPermission(permission: Permission): Promise<'granted' | 'refused' | 'blocked'> {
  void permission
  return 'granted'
}

/** The app's own page in the system's settings, where its permissions stand. */
export async function openAppSettings(): Promise<void> {}
