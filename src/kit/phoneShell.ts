import { watch } from 'vue'
import { report } from './errors'
import { pressPhoneBack, top } from './nav'
import { getPlatform, getSystemInfo, rememberDevice } from './system'

/** Connects the app to the phone's own features. Call this once, after mounting, and only in the installed app. */
export function joinPhone(): void {
  // One part that fails must not keep the others from working.
  for (const join of [hideStartScreen, joinBackButton, joinStatusBar, joinKeyboard, keepTextSize, askDevice]) {
    join().catch(report)
  }
}

/** Keeps the start screen until the first page is shown or has failed. */
async function hideStartScreen() {
  const { SplashScreen } = await import('@capacitor/splash-screen')
  await top.value?.ready.catch(() => {})
  await SplashScreen.hide()
}

async function joinBackButton() {
  const { App } = await import('@capacitor/app')
  await App.addListener('backButton', () => {
    if (!pressPhoneBack()) void App.minimizeApp()
  })
}

/** Shows the time and battery in the colour of the page's title. */
async function joinStatusBar() {
  const { SystemBars, SystemBarsStyle } = await import('@capacitor/core')
  function write() {
    // An old Android WebView doesn't reach under the status bar, and leaves a light strip there.
    const isOnPage = getPlatform() !== 'android' || getSystemInfo().statusBarHeight > 0
    const isWhite = top.value?.page.barText === 'white' && isOnPage
    void SystemBars.setStyle({ style: isWhite ? SystemBarsStyle.Dark : SystemBarsStyle.Light })
  }
  watch(() => top.value?.page.barText, write, { immediate: true })
  // The height of the status bar may not be known until the first page is shown.
  await top.value?.ready.catch(() => {})
  write()
}

/** An iPhone's keyboard covers the home bar. Until it closes, pages need no space for that bar at the bottom. */
async function joinKeyboard() {
  if (getPlatform() !== 'ios') return
  const { Keyboard } = await import('@capacitor/keyboard')
  const { style } = document.documentElement
  await Keyboard.addListener('keyboardWillShow', () => style.setProperty('--inset-bottom', '0px'))
  await Keyboard.addListener('keyboardWillHide', () => style.removeProperty('--inset-bottom'))
}

/** Pages are sized in proportion to the window's width, so the system's text size would break their lines. */
async function keepTextSize() {
  const { TextZoom } = await import('@capacitor/text-zoom')
  await TextZoom.set({ value: 1 })
}

async function askDevice() {
  const { Device } = await import('@capacitor/device')
  const { manufacturer, model, operatingSystem, osVersion } = await Device.getInfo()
  const system = `${operatingSystem === 'ios' ? 'iOS' : 'Android'} ${osVersion}`
  rememberDevice({ system, brand: manufacturer, model })
}
