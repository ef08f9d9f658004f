/** Details of the phone that are available at once: everything here is synchronous. */

export type Platform = 'ios' | 'android' | 'web'

/** 'web' in every browser, also on a phone. */
export function getPlatform(): Platform {
  // The installed app's shell sets this before any script runs.
  const shell = (window as { Capacitor?: { getPlatform?: () => Platform } }).Capacitor
  return shell?.getPlatform?.() ?? 'web'
}

/** Whether this is the installed app. */
export const isApp = () => getPlatform() !== 'web'

/** Whether this is the messaging platform's browser. It drops downloads, but a long press on a picture can save it. */
export const isWechatBrowser = () => /MicroMessenger/.test(navigator.userAgent)

export interface SystemInfo {
  platform: Platform
  /** "iOS 17.2", "Android 14"; in other browsers, what they call their system. */
  system: string
  brand: string
  model: string
  /** Lengths are in px. The window shrinks while the keyboard is open. */
  windowWidth: number
  windowHeight: number
  screenWidth: number
  screenHeight: number
  pixelRatio: number
  statusBarHeight: number
  /** The part of the screen that no notch and no home bar covers, from the screen's top left corner. */
  safeArea: { left: number; top: number; right: number; bottom: number; width: number; height: number }
}

type Device = Pick<SystemInfo, 'system' | 'brand' | 'model'>

/** Details of the device, which are only available asynchronously: `phoneShell.ts` loads them at the start. */
let device: Device | undefined

export function rememberDevice(details: Device): void {
  device = details
}

export function getSystemInfo(): SystemInfo {
  const inset = measureInsets()
  const windowWidth = window.innerWidth
  const windowHeight = window.innerHeight
  // In a browser, the app's screen is the window, without the browser's own bars.
  const screenWidth = isApp() ? screen.width : windowWidth
  const screenHeight = isApp() ? screen.height : windowHeight
  const safeArea = {
    left: inset.left,
    top: inset.top,
    right: screenWidth - inset.right,
    bottom: screenHeight - inset.bottom,
    width: screenWidth - inset.left - inset.right,
    height: screenHeight - inset.top - inset.bottom,
  }
  return {
    platform: getPlatform(),
    ...(device ?? readUserAgent(navigator.userAgent)),
    windowWidth,
    windowHeight,
    screenWidth,
    screenHeight,
    pixelRatio: window.devicePixelRatio,
    statusBarHeight: inset.top,
    safeArea,
  }
}

/** Whether the phone runs iOS. Cheaper than `getSystemInfo`, as it measures nothing. */
export const isIos = (): boolean => /ios/i.test((device ?? readUserAgent(navigator.userAgent)).system)

export function readUserAgent(agent: string): Device {
  const apple = /\((iPhone|iPad|iPod)[^)]*? OS ([\d_]+)/.exec(agent)
  if (apple) return { system: `iOS ${apple[2]!.replace(/_/g, '.')}`, brand: 'Apple', model: apple[1]! }
  const android = /Android ([\d.]+)(?:; (?:[a-z]{2}[-_][a-zA-Z]{2}; )?([^;)]+?)(?: Build\/[^;)]*)?(?:; wv)?)?\)/.exec(
    agent,
  )
  if (android) return { system: `Android ${android[1]}`, brand: '', model: android[2] ?? '' }
  return { system: /\(([^;)]+)/.exec(agent)?.[1] ?? '', brand: '', model: '' }
}

function measureInsets() {
  const probe = document.createElement('div')
  probe.style.cssText =
    'position:fixed;visibility:hidden;padding:var(--inset-top) env(safe-area-inset-right,0px) var(--inset-bottom) env(safe-area-inset-left,0px)'
  document.documentElement.append(probe)
  const style = getComputedStyle(probe)
  const px = (length: string) => parseFloat(length) || 0
  const inset = {
    top: px(style.paddingTop),
    right: px(style.paddingRight),
    bottom: px(style.paddingBottom),
    left: px(style.paddingLeft),
  }
  probe.remove()
  return inset
}
