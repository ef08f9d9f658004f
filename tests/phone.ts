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
import type { KeyboardPlugin } from '@capacitor/keyboard'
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

/**
 * An Android phone with the app installed, or an iPhone with `test.use(iphone)`. A journey that takes `phone` runs the
 * app there, not in a browser.
 */
export interface Phone {
  /** The phone's responses, by plugin and method. Replace a method to change its response, even while the app runs. */
  plugins: Plugins
  /** The phone's own "back". */
  back: () => Promise<void>
  /**
   * Waits until this app has opened a mini program, such as the cashier, and returns its page in the messaging
   * platform's app.
   */
  miniProgram: () => Promise<Page>
  /** Switch to another app, and back. This app isn't told what was done there. */
  leave: () => Promise<void>
  comeBack: () => Promise<void>
}

/** An error as a plugin throws it. The codes are in the plugins' sources under `node_modules`. */
export const failure = (code: string) => Object.assign(new Error(code), { code })

type System = 'android' | 'ios'

export const iphone: { system: System; userAgent: string } = {
  system: 'ios',
  userAgent:
    'Mozilla/5.0 (iPhone; CPU iPhone OS 17_2 like Mac OS X) AppleWebKit/605.1.15 (KHTML, like Gecko) Mobile/15E148',
}

/** A GPS position that is `age` ms old. By default it is the place that `VITE_TRY_POSITION` gives to browsers. */
export const positionOf = ({ latitude = 27.72286, longitude = 109.18572, accuracy = 10, age = 0 } = {}): Position => ({
  timestamp: Date.now() - age,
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

/** All plugins of the phone with their default responses. The app finds no other methods. */
function answers(system: System, { leave, takePhoto, openMiniProgram }: Screens) {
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
        platform: system,
        operatingSystem: system,
        ...(system === 'ios' ? { osVersion: '17.2' } : { osVersion: '14', androidSDKVersion: 34 }),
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
      // An iPhone rarely finds a single position in time.
      getCurrentPosition: async () => (system === 'ios' ? Promise.reject(failure('OS-PLUG-GLOC-0010')) : positionOf()),
      // Can report until `clearWatch` is called. The app gets its id from the shell.
      watchPosition: async (_, report) => (report(positionOf()), ''),
      clearWatch: done,
    }),
    Haptics: answersOf<HapticsPlugin>({ vibrate: done }),
    Keyboard: answersOf<KeyboardPlugin>({}),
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

/** Methods that return an id at once and may call back any number of times. */
const callbackMethods = ['watchPosition']

interface ShellOptions {
  system: System
  methods: Record<string, string[]>
  callbackMethods: string[]
}

/** Adds what the native shell puts into the web view. Runs there, before the app's own scripts. */
function installShell({ system, methods, callbackMethods }: ShellOptions) {
  // Web pages inside the app have no access to the phone.
  if (window !== window.top) return
  const { askPhone } = window as unknown as { askPhone: (...call: unknown[]) => Promise<Answer> }
  const listeners = new Map<string, { event: string; run: (data: unknown) => void }>()
  const callbacks = new Map<string, (data: unknown, error?: unknown) => void>()
  const errorOf = ({ message, code }: NonNullable<Answer['error']>) => Object.assign(new Error(message), { code })
  let isHidden = false
  Object.defineProperty(document, 'hidden', { get: () => isHidden })
  Object.defineProperty(document, 'visibilityState', { get: () => (isHidden ? 'hidden' : 'visible') })

  const shell = {
    getPlatform: () => system,
    PluginHeaders: Object.entries(methods).map(([name, all]) => ({
      name,
      methods: [
        { name: 'addListener' },
        { name: 'removeListener' },
        ...all.map((method) => ({ name: method, rtype: callbackMethods.includes(method) ? 'callback' : 'promise' })),
      ],
    })),
    async nativePromise(plugin: string, method: string, options: unknown) {
      const { value, error } = await askPhone(plugin, method, options)
      if (error) throw errorOf(error)
      return value
    },
    nativeCallback(
      plugin: string,
      method: string,
      options: { eventName?: string; callbackId?: string },
      run: (data: unknown, error?: unknown) => void,
    ) {
      const { eventName, callbackId = `${Math.random()}` } = options
      if (method === 'addListener') listeners.set(callbackId, { event: `${plugin}.${eventName}`, run })
      else if (method === 'removeListener') listeners.delete(callbackId)
      else {
        callbacks.set(callbackId, run)
        void askPhone(plugin, method, options, callbackId)
      }
      return callbackId
    },
  }
  // The plugins recognise the system by its bridge.
  const bridge = system === 'ios' ? { webkit: { messageHandlers: { bridge: {} } } } : { androidBridge: {} }
  Object.assign(window, { Capacitor: shell, ...bridge })

  Object.assign(window, {
    callBack(id: string, { value, error }: Answer) {
      if (error) callbacks.get(id)?.(null, errorOf(error))
      else callbacks.get(id)?.(value)
    },
    /** Returns `false` if the app doesn't listen to this event. */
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
  callBack: (id: string, answer: Answer) => void
  tellApp: (event: string, data: unknown) => boolean
  hideApp: (hide: boolean) => void
}

/** The path at which the shell serves the phone's files. */
const FILES = '/_capacitor_file_/storage/emulated/0/'

async function startPhone(page: Page, browser: Browser, system: System): Promise<Phone> {
  const hideApp = (hide: boolean) => page.evaluate((value) => (window as unknown as Installed).hideApp(value), hide)

  /** The phone's photo of 1.7 MB. */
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
    // The other app has its own storage, but the same visitor is signed in.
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
  const plugins = answers(system, { leave, takePhoto, openMiniProgram })
  const refusal = ({ message, code }: { message: string; code?: string }): Answer => ({ error: { message, code } })
  await page.exposeFunction(
    'askPhone',
    async (plugin: keyof Plugins, method: string, options: unknown, id?: string) => {
      const answer = (plugins[plugin] as Record<string, (...args: unknown[]) => Promise<unknown>>)[method]!
      const callBack = (value: unknown, error?: Error) =>
        void page
          .evaluate(([id, told]) => (window as unknown as Installed).callBack(id, told), [
            id!,
            error ? refusal(error) : { value },
          ] as const)
          // The page may have been closed.
          .catch(() => {})
      return answer(options, callBack).then((value): Answer => ({ value }), refusal)
    },
  )
  const methods = Object.fromEntries(Object.entries(plugins).map(([name, all]) => [name, Object.keys(all)]))
  await page.addInitScript(installShell, { system, methods, callbackMethods })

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

export const test = base.extend<{ phone: Phone; system: System }>({
  system: ['android', { option: true }],
  phone: async ({ page, browser, system }, use) => use(await startPhone(page, browser, system)),
})

export { expect }
