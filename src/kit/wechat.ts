import { settings } from '@/settings'
import { readAsDataUrl } from './files'
import { getRoutes, open } from './nav'
import { copyText, openWebsite } from './phone'
import { isApp } from './system'
import { showToast } from './ui'

/** The messaging platform: sign-in, cards to a chat, mini programs, customer service. */

// The module, not the plugin: a promise would take that for another promise.
const load = () => import('@capgo/capacitor-wechat')

/** Whether the phone has the platform's app. A browser plays its part, so that everything can be tried there. */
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
 * Who comes back from the platform by the phone's own "back" brings no answer. Once they try again, the first try is
 * refused for the second: that is no refusal of theirs, and nothing more is heard of it.
 */
async function untilReplaced<T>(kind: keyof typeof tries, answer: Promise<T>): Promise<T> {
  const mine = ++tries[kind]
  try {
    return await answer
  } catch (error) {
    if (mine !== tries[kind]) return new Promise(() => {})
    throw error
  }
}

/** Whether visitors can sign in with their account on the platform. Its sign-in needs the installed app. */
export const hasWechatSignIn = (): boolean => isApp() || settings.TRY_PLATFORM

/** What the sandbox takes for a sign-in code. */
const TRY_CODE = 'try-out'

/**
 * A code with which the back end learns who the visitor is on the platform. Rejects when they refuse, and never settles
 * where they come back without an answer.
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
  /** Opened where mini programs are unknown. */
  webUrl: string
}

/**
 * Sends a card to a chat that the visitor chooses; rejects when they don't.
 * A browser passes on the link of the same page, or copies it and says so.
 */
export async function shareMiniProgram(card: MiniProgramCard): Promise<void> {
  if (!isApp()) return shareLink(card)
  const { CapacitorWechat } = await load()
  const sent = CapacitorWechat.share({
    scene: 0,
    type: 'miniprogram',
    // A longer one is refused, and a card shows two lines of it.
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
  const isOurs = getRoutes().includes(page.split('?')[0]!)
  const url = isOurs ? `${location.href.split('#')[0]}#${page}` : new URL(webUrl, location.href).href
  if (navigator.share) return navigator.share({ title, url })
  await copyText(url)
  showToast('链接已复制，快去分享给好友吧')
}

/**
 * Opens a mini program at a page. On a phone this settles only when the visitor comes back from there:
 * wait for it only to learn that it failed. A browser opens the app's own page of the same path.
 */
export async function launchMiniProgram(accountId: string, path: string): Promise<void> {
  if (!isApp()) return void (await open(path))
  const { CapacitorWechat } = await load()
  await untilReplaced('openMiniProgram', CapacitorWechat.openMiniProgram({ username: accountId, path, type: 0 }))
}

/** Opens the customer-service chat of an enterprise: its address leads from the phone's browser into the platform's app. */
export const openCustomerChat = (url: string): Promise<void> => openWebsite(url)

/** The signed parameters of a payment. */
export interface PlatformPayment {
  timeStamp: string
  nonceStr: string
  package: string
  signType: string
  paySign: string
}

/** What the platform offers to pages that it shows in a window of its own. */
interface PlatformWindow {
  requestSubscribeMessage?: (options: { tmplIds: string[]; complete: () => void }) => void
  requestPayment?: (options: PlatformPayment & { success: () => void; fail: () => void }) => void
  openBusinessView?: (options: { businessType: string; extraData: Record<string, string> }) => void
}

const platform = () => (window as { wx?: PlatformWindow }).wx

/** Asks the visitor to take messages, where the platform can ask that. Settles whatever they answer. */
export function requestSubscription(templateIds: string[]): Promise<void> {
  const wx = platform()
  // Its client for companies has no such messages.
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

/** Whether the platform shows its own views here, such as the one on which buyers confirm what they have received. */
export const hasBusinessViews = (): boolean => Boolean(platform()?.openBusinessView)

export const openBusinessView = (businessType: string, extraData: Record<string, string>): void =>
  platform()?.openBusinessView?.({ businessType, extraData })
