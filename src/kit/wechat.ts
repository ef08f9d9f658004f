import { settings } from '@/settings'
import { readAsDataUrl } from './files'
import { getRoutes, open } from './nav'
import { copyText, openWebsite } from './phone'
import { isApp } from './system'
import { showToast } from './ui'

/** The messaging platform: sign-in, cards for chats, mini programs, customer service, payments. */

// Resolves with the module, not the plugin: a promise would take the plugin for another promise.
const load = () => import('@capgo/capacitor-wechat')

/** Whether the platform's app is installed. In a browser always true, so that everything can be tried there. */
export async function isWechatInstalled(): Promise<boolean> {
  if (!isApp()) return true
  try {
    const { CapacitorWechat } = await load()
    return (await CapacitorWechat.isInstalled()).installed
  } catch {
    return false
  }
}

const tries = { auth: 0, share: 0, openMiniProgram: 0 }

/**
 * A visitor who returns from the platform by the phone's own "back" sends no response. When they try again, the plugin
 * rejects the first request because of the second. The visitor hasn't refused anything, so the first promise never
 * settles.
 */
async function untilReplaced<T>(kind: keyof typeof tries, response: Promise<T>): Promise<T> {
  const mine = ++tries[kind]
  try {
    return await response
  } catch (error) {
    if (mine !== tries[kind]) return new Promise(() => {})
    throw error
  }
}

/** Whether visitors can sign in with their account on the platform. Its sign-in needs the installed app. */
export const hasWechatSignIn = (): boolean => isApp() || settings.TRY_PLATFORM

/** The sign-in code that the sandbox accepts. */
const TRY_CODE = 'try-out'

/**
 * Returns a code by which the back end identifies the visitor on the platform. Rejects if they refuse, and never
 * settles if they return without a response.
 */
export async function getWechatCode(): Promise<string> {
  if (!isApp()) return TRY_CODE
  const { CapacitorWechat } = await load()
  return (await untilReplaced('auth', CapacitorWechat.auth({ scope: 'snsapi_userinfo' }))).code
}

export interface MiniProgramCard {
  title: string
  /** The path of a picture on the phone. A browser doesn't use it. */
  picture: string
  /** The mini program's account id, and the page in it that the card opens, with its query. */
  accountId: string
  path: string
  /** The URL of the web page to open if mini programs aren't supported. */
  webUrl: string
}

/**
 * Sends a card to a chat that the visitor chooses. Rejects if they don't choose one. In a browser, shares the link to
 * the same page, or copies it and says so.
 */
export async function shareMiniProgram(card: MiniProgramCard): Promise<void> {
  if (!isApp()) return shareLink(card)
  const { CapacitorWechat } = await load()
  const sent = CapacitorWechat.share({
    scene: 0,
    type: 'miniprogram',
    // Longer titles are rejected, and a card shows only two lines.
    title: [...card.title].slice(0, 100).join(''),
    imageUrl: await readAsDataUrl(card.picture),
    miniProgramUsername: card.accountId,
    miniProgramPath: card.path,
    miniProgramType: 0,
    miniProgramWebPageUrl: card.webUrl,
  })
  await untilReplaced('share', sent)
}

async function shareLink({ title, path, webUrl }: MiniProgramCard): Promise<void> {
  const page = `/${path.replace(/^\//, '')}`
  const isAppPage = getRoutes().includes(page.split('?')[0]!)
  const url = isAppPage ? `${location.href.split('#')[0]}#${page}` : new URL(webUrl, location.href).href
  if (navigator.share) return navigator.share({ title, url })
  await copyText(url)
  showToast('链接已复制，快去分享给好友吧')
}

/**
 * Opens a mini program at a page. On a phone this only settles when the visitor returns from there: await it only to
 * find out whether it failed. In a browser, opens the app's own page with the same path.
 */
export async function launchMiniProgram(accountId: string, path: string): Promise<void> {
  if (!isApp()) return void (await open(path))
  const { CapacitorWechat } = await load()
  await untilReplaced('openMiniProgram', CapacitorWechat.openMiniProgram({ username: accountId, path, type: 0 }))
}

/** Opens a company's customer-service chat. The phone's browser passes its URL on to the platform's app. */
export const openCustomerChat = (url: string): Promise<void> => openWebsite(url)

/** The signed parameters of a payment. */
export interface PlatformPayment {
  timeStamp: string
  nonceStr: string
  package: string
  signType: string
  paySign: string
}

/** Functions that the platform provides to pages in its own windows. */
interface PlatformWindow {
  requestSubscribeMessage?: (options: { tmplIds: string[]; complete: () => void }) => void
  requestPayment?: (options: PlatformPayment & { success: () => void; fail: () => void }) => void
  openBusinessView?: (options: { businessType: string; extraData: Record<string, string> }) => void
}

const platform = () => (window as { wx?: PlatformWindow }).wx

/** Asks the visitor to accept messages, if the platform supports that. Resolves whatever they choose. */
export function requestSubscription(templateIds: string[]): Promise<void> {
  const wx = platform()
  // The platform's client for companies has no such messages.
  if (!templateIds.length || !wx?.requestSubscribeMessage || /wxwork/i.test(navigator.userAgent)) {
    return Promise.resolve()
  }
  return new Promise((resolve) => wx.requestSubscribeMessage!({ tmplIds: templateIds, complete: resolve }))
}

/** Only the platform's own windows can collect payments. */
export class PaymentUnavailable extends Error {}

export const hasPlatformPayment = (): boolean => Boolean(platform()?.requestPayment)

/** Lets the platform collect a payment. Rejects when the visitor doesn't pay. */
export function requestPlatformPayment(payment: PlatformPayment): Promise<void> {
  const wx = platform()
  if (!wx?.requestPayment) return Promise.reject(new PaymentUnavailable())
  return new Promise((resolve, reject) => wx.requestPayment!({ ...payment, success: resolve, fail: () => reject() }))
}

/** Whether the platform can show its own views here, such as the one in which buyers confirm receipt. */
export const hasBusinessViews = (): boolean => Boolean(platform()?.openBusinessView)

export const openBusinessView = (businessType: string, extraData: Record<string, string>): void =>
  platform()?.openBusinessView?.({ businessType, extraData })
