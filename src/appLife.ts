import { hideBrokenPictures, reloadBrokenPictures } from '@/kit/brokenPictures'
import { isExpected, report } from '@/kit/errors'
import { emit } from '@/kit/events'
import { whenIdle } from '@/kit/idle'
import { back, top } from '@/kit/nav'
import { getNetworkType, isCutOff, noteOnline, onNetworkChange } from '@/kit/network'
import { setStorage } from '@/kit/storage'
import { getSystemInfo, isApp } from '@/kit/system'
import type { SystemInfo } from '@/kit/system'
import { nextTurn } from '@/kit/turns'
import { prepareUi } from '@/kit/ui'
import { useStore } from '@/store'
import type { IconConfig } from '@/store'
import { followDay } from '@/utils/dates'
import { pxtorpx } from '@/utils/filters'
import { $checkGoLogin, $goLogin } from '@/utils/globalMethods/account'
import { $getPropValues } from '@/utils/globalMethods/products'
import { prepareLinks } from '@/utils/links/routeDrop'
import { $http, checkBeforeRequests, onSessionExpired } from '@/utils/requests/http'
import { expireSession, followOtherTabs } from '@/utils/visitor/session'

/** The app as a whole: its launch, and what happens whenever it comes to the front or goes to the background. */

/** Only links open this page. */
const OFFLINE_PAGE = '/pages/noNetwork/main'

/** Call once, when the first page is mounted. */
export function launch(): void {
  hideBrokenPictures()
  reloadBrokenPictures()
  onSessionExpired(endSession)
  const follow = () => void followOtherTabs()
  window.addEventListener('storage', follow)
  // A frozen tab doesn't get that event. In the capturing phase, this runs before the `show` hooks of its page.
  window.addEventListener('visibilitychange', follow, true)
  checkBeforeRequests(followOtherTabs)
  window.addEventListener('unhandledrejection', (event) => {
    if (isExpected(event.reason)) event.preventDefault()
  })

  onNetworkChange((type) => {
    if (type === 'none') return
    goOn()
    noteOnline()
  })
  if (isApp()) import('@/notifications').then(({ listenToPush }) => listenToPush()).catch(report)

  document.addEventListener('visibilitychange', () => (document.hidden ? hide() : show()))
  // Let the browser paint the first screen before the work that it doesn't need.
  void nextTurn().then(() => {
    const info = getSystemInfo()
    useStore().setWindowInfo(info)
    setNavBar(info)
    if (!document.hidden) show()
  })
  whenIdle(() => {
    prepareUi().catch(() => {})
    prepareLinks().catch(() => {})
  })
}

/** Asks for a new sign-in when the back end says that a session has expired. */
export function endSession(staff: boolean): void {
  if (staff) useStore().setCheckToken('')
  else expireSession()
  void (staff ? $checkGoLogin() : $goLogin())
}

/** Stores the measures of the title bars that pages render themselves. The app only reads `isIOS` and `navHeight`. */
function setNavBar({ system, statusBarHeight }: SystemInfo): void {
  const navHeightPX = statusBarHeight + 44 + 3
  setStorage('isIOS', /ios/i.test(system))
  setStorage('statusBarHeightPX', statusBarHeight)
  setStorage('titleBarHeightPX', 44)
  setStorage('navHeightPX', navHeightPX)
  setStorage('navHeight', pxtorpx(navHeightPX))
}

function show(): void {
  followDay()
  void checkNetwork()
  // A refusal has been shown to the visitor already. The previous settings are kept.
  getAppConfig().catch(() => {})
  getOtherConfig().catch(() => {})
}

function hide(): void {
  emit('APPHide')
}

/* ---------- the network ---------- */

const isOfflinePage = () => `/${top.value!.page.route}` === OFFLINE_PAGE

async function checkNetwork(): Promise<void> {
  if ((await getNetworkType()) !== 'none') return goOn()
  // Some pages are needed offline: a visitor who unlocks the phone at a gate in the mountains needs the code on the
  // screen, and one in an emergency needs to call for help.
  if (!isOfflinePage() && !top.value!.window.offline) isCutOff.value = true
}

function goOn(): void {
  isCutOff.value = false
  if (isOfflinePage()) void back()
}

/* ---------- what the operator sets ---------- */

/** Keeps the operator's configuration on the phone. The app doesn't read it. */
async function getAppConfig(): Promise<void> {
  setStorage('appConfig', await $http.load('/app-config/queryConfig'))
}

const icons: Record<string, keyof IconConfig> = {
  'icon.logo': 'logo',
  'icon.illustration': 'illustration',
  'icon.myBgImg': 'myBgImg',
  'icon.shareImg': 'shareImg',
  'app.indexNoticeIcon': 'indexNoticeIcon',
  'app.scenicNoticeIcon': 'scenicNoticeIcon',
}

async function getOtherConfig(): Promise<void> {
  for (const { propName, propValue } of await $getPropValues(Object.keys(icons))) {
    const icon = icons[propName]
    if (icon) useStore().setIconConfig([icon, propValue])
  }
}
