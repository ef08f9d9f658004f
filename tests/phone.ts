import type { AppPlugin } from '@capacitor/app'
import type { AppLauncherPlugin } from '@capacitor/app-launcher'
import type { CameraPlugin, MediaResult } from '@capacitor/camera'
import type { ClipboardPlugin } from '@capacitor/clipboard'
import type { SystemBars } from '@capacitor/core'
import type { DevicePlugin } from '@capacitor/device'
import type { FileViewerPlugin } from '@capacitor/file-viewer'
import type { FilesystemPlugin } from '@capacitor/filesystem'
import type { GeolocationPlugin, Position } from '@capacitor/geolocation'
import type { HapticsPlugin } from '@capacitor/haptics'
import type { NetworkPlugin } from '@capacitor/network'
import type { SplashScreenPlugin } from '@capacitor/splash-screen'
import type { TextZoomPlugin } from '@capacitor/text-zoom'
import type { MediaPlugin } from '@capacitor-community/media'
import type { CapacitorWechatPlugin } from '@capgo/capacitor-wechat'
import type { Browser, Page } from '@playwright/test'
import type { NativeSettingsPlugin } from 'capacitor-native-settings'
import sharp from 'sharp'
import type { UserInfo } from '../src/store/types'
import { expect, signInOn, test as base } from './journey.ts'

/** An Android phone with the app installed. Who takes `phone` into a journey has the app run there, not in a browser. */
export interface Phone {
  /** What the phone answers. Put another answer in the place of one to change it, also while the app runs. */
  plugins: Plugins
  /** The phone's own "back". */
  back: () => Promise<void>
  /** The messaging platform's app, once this one has opened a mini program there, such as the cashier. */
  miniProgram: () => Promise<Page>
  /** To another app, and back: this one hears nothing of what was done there. */
  leave: () => Promise<void>
  comeBack: () => Promise<void>
}

/** A plugin's own error. Their codes stand in the plugins' sources under `node_modules`. */
export const failure = (code: string) => Object.assign(new Error(code), { code })

/** What the phone tells by GPS: by default the place where the app says that a browser is, `VITE_TRY_POSITION`. */
export const positionOf = ({ latitude = 27.72286, longitude = 109.18572, accuracy = 10 } = {}): Position => ({
  timestamp: Date.now(),
  coords: { latitude, longitude, accuracy, ...untold },
})
const courses = { heading: null, course: null, magneticHeading: null, trueHeading: null, headingAccuracy: null }
const untold = { altitude: null, altitudeAccuracy: null, speed: null, ...courses }

type Plugins = ReturnType<typeof answers>

const answersOf = <Plugin>(plugin: Partial<Plugin>) => plugin

interface Screens {
  leave: () => Promise<void>
  takePhoto: () => Promise<MediaResult>
  openMiniProgram: (path?: string) => Promise<never>
}

/** All that the phone can be asked: for the app, no other method is there. */
function answers({ leave, takePhoto, openMiniProgram }: Screens) {
  const done = async () => {}
  return {
    App: answersOf<AppPlugin>({ minimizeApp: leave }),
    AppLauncher: answersOf<AppLauncherPlugin>({ openUrl: async () => ({ completed: true }) }),
    Camera: answersOf<CameraPlugin>({
      checkPermissions: async () => ({ camera: 'granted', photos: 'granted' }),
      requestPermissions: async () => ({ camera: 'granted', photos: 'granted' }),
      takePhoto,
      chooseFromGallery: async () => ({ results: [await takePhoto()] }),
      recordVideo: async () => Promise.reject(failure('OS-PLUG-CAMR-0017')),
    }),
    CapacitorWechat: answersOf<CapacitorWechatPlugin>({
      isInstalled: async () => ({ installed: true }),
      auth: async () => ({ code: 'try-out' }),
      share: done,
      openMiniProgram: ({ path }) => openMiniProgram(path),
    }),
    Clipboard: answersOf<ClipboardPlugin>({ write: done }),
    Device: answersOf<DevicePlugin>({
      getInfo: async () => ({
        platform: 'android',
        operatingSystem: 'android',
        osVersion: '14',
        androidSDKVersion: 34,
        manufacturer: 'Velmora',
        model: 'V1',
        isVirtual: false,
        webViewVersion: '124.0.6367.82',
      }),
    }),
    FileViewer: answersOf<FileViewerPlugin>({ openDocumentFromLocalPath: done }),
    Filesystem: answersOf<FilesystemPlugin>({
      writeFile: async ({ path }) => ({ uri: `file:///data/user/0/app/cache/${encodeURIComponent(path)}` }),
    }),
    Geolocation: answersOf<GeolocationPlugin>({
      checkPermissions: async () => ({ location: 'granted', coarseLocation: 'granted' }),
      requestPermissions: async () => ({ location: 'granted', coarseLocation: 'granted' }),
      getCurrentPosition: async () => positionOf(),
    }),
    Haptics: answersOf<HapticsPlugin>({ vibrate: done }),
    Media: answersOf<MediaPlugin>({
      createAlbum: done,
      getAlbumsPath: async () => ({ path: '/storage/emulated/0/Android/media/app' }),
      savePhoto: async ({ fileName } = { path: '' }) => ({ filePath: `/storage/emulated/0/${fileName}.jpg` }),
    }),
    NativeSettings: answersOf<NativeSettingsPlugin>({ open: async () => ({ status: true }) }),
    Network: answersOf<NetworkPlugin>({ getStatus: async () => ({ connected: true, connectionType: 'cellular' }) }),
    SplashScreen: answersOf<SplashScreenPlugin>({ hide: done }),
    SystemBars: answersOf<typeof SystemBars>({ setStyle: done }),
    TextZoom: answersOf<TextZoomPlugin>({ set: done }),
  }
}

type Answer = { value?: unknown; error?: { message: string; code?: string } }

/** What the shell puts into the web view before the app's own scripts. Runs there. */
function installShell(methods: Record<string, string[]>) {
  // Web pages in the app don't reach the phone.
  if (window !== window.top) return
  const { askPhone } = window as unknown as { askPhone: (...call: unknown[]) => Promise<Answer> }
  const listeners = new Map<string, { event: string; run: (data: unknown) => void }>()
  let isHidden = false
  Object.defineProperty(document, 'hidden', { get: () => isHidden })
  Object.defineProperty(document, 'visibilityState', { get: () => (isHidden ? 'hidden' : 'visible') })

  const shell = {
    getPlatform: () => 'android',
    PluginHeaders: Object.entries(methods).map(([name, all]) => ({
      name,
      methods: [
        { name: 'addListener' },
        { name: 'removeListener' },
        ...all.map((method) => ({ name: method, rtype: 'promise' })),
      ],
    })),
    async nativePromise(plugin: string, method: string, options: unknown) {
      const { value, error } = await askPhone(plugin, method, options)
      if (error) throw Object.assign(new Error(error.message), { code: error.code })
      return value
    },
    nativeCallback(
      plugin: string,
      method: string,
      { eventName, callbackId = `${Math.random()}` }: { eventName: string; callbackId?: string },
      run: (data: unknown) => void,
    ) {
      if (method === 'addListener') listeners.set(callbackId, { event: `${plugin}.${eventName}`, run })
      else listeners.delete(callbackId)
      return callbackId
    },
  }
  // The plugins know an Android phone by its bridge.
  Object.assign(window, { Capacitor: shell, androidBridge: {} })

  Object.assign(window, {
    /** False while nobody listens. */
    tellApp(event: string, data: unknown) {
      const told = [...listeners.values()].filter((one) => one.event === event)
      for (const { run } of told) run(data)
      return told.length > 0
    },
    hideApp(hide: boolean) {
      isHidden = hide
      document.dispatchEvent(new Event('visibilitychange'))
    },
  })
}

interface Installed {
  tellApp: (event: string, data: unknown) => boolean
  hideApp: (hide: boolean) => void
}

/** Where the shell serves what lies on the phone. */
const FILES = '/_capacitor_file_/storage/emulated/0/'

async function startPhone(page: Page, browser: Browser): Promise<Phone> {
  const hideApp = (hide: boolean) => page.evaluate((value) => (window as unknown as Installed).hideApp(value), hide)

  /** Of 1.7 MB. */
  let photo: Buffer | undefined
  await page.route(`**${FILES}**`, (route) => route.fulfill({ body: photo, contentType: 'image/jpeg' }))
  async function takePhoto(): Promise<MediaResult> {
    await hideApp(true)
    const noise = { type: 'gaussian', mean: 128, sigma: 30 } as const
    const create = { width: 2400, height: 1800, channels: 3, background: 'black', noise } as const
    photo ??= await sharp({ create }).jpeg().toBuffer()
    await hideApp(false)
    const metadata = { size: photo.length, format: 'jpeg', resolution: '2400x1800' }
    return { type: 0, saved: false, webPath: `${new URL(page.url()).origin}${FILES}IMG_1.jpg`, metadata }
  }

  let other: Page | undefined
  async function openMiniProgram(path = ''): Promise<never> {
    await hideApp(true)
    // The other app has a memory of its own, but knows the visitor.
    const context = await browser.newContext()
    await context.addCookies(await page.context().cookies())
    const program = await context.newPage()
    const visitor = await page.evaluate(() => localStorage.getItem('userInfo'))
    if (visitor) await signInOn(program, (JSON.parse(visitor) as UserInfo).phone)
    await program.goto(`/#/${path.replace(/^\//, '')}`)
    other = program
    return new Promise(() => {})
  }

  const leave = () => hideApp(true)
  const plugins = answers({ leave, takePhoto, openMiniProgram })
  await page.exposeFunction('askPhone', async (plugin: keyof Plugins, method: string, options: unknown) => {
    const answer = (plugins[plugin] as Record<string, (options: unknown) => Promise<unknown>>)[method]!
    return answer(options).then(
      (value): Answer => ({ value }),
      ({ message, code }): Answer => ({ error: { message, code } }),
    )
  })
  await page.addInitScript(
    installShell,
    Object.fromEntries(Object.entries(plugins).map(([name, methods]) => [name, Object.keys(methods)])),
  )

  return {
    plugins,
    async back() {
      // The app may still be starting.
      await page.waitForFunction(() => (window as unknown as Installed).tellApp('App.backButton', { canGoBack: true }))
    },
    async miniProgram() {
      await expect.poll(() => other).toBeTruthy()
      return other!
    },
    leave,
    async comeBack() {
      await other?.context().close()
      other = undefined
      await hideApp(false)
    },
  }
}

export const test = base.extend<{ phone: Phone }>({
  phone: async ({ page, browser }, use) => use(await startPhone(page, browser)),
})

export { expect }
