import { nextTick } from 'vue'
import { hasServer } from '@/kit/chunks'
import { closeOwn, mountedEntries, relaunch, resetPages, runHooks, top } from '@/kit/nav'
import { readSession, writeSession } from '@/kit/session'
import { getStorage, removeStorage, setStorage } from '@/kit/storage'
import { settings } from '@/settings'
import { useStore } from '@/store'
import type { MxUserInfo, UserInfo } from '@/store'
import { $http, RequestFailure } from '../requests/http'
import { listOf } from '../requests/oddAnswers'
import { adoptDrafts } from './drafts'
import { clearOwnedStorage, setVisitorStorage } from './visitorStorage'

/**
 * Begins and ends a visitor's session. Pages need not care who is signed in: when somebody else signs in on the same
 * phone, the pages that were already open start again, and those that show a record of the previous visitor's (`own` in
 * the route table) close.
 */

/** The visitor whose session has ended without a sign-out, and the pages that were open then. */
interface Former {
  id: string
  pages: number[]
}
/**
 * The key of `Former` in the session storage, and of its `id` alone in the phone's storage: the `id` has to outlive
 * a restart, as open pages and the staff's session do.
 */
const FORMER = 'formerVisitor'
/** The key of a flag that says to other tabs that the last session has ended by a sign-out. */
const SIGNED_OUT = 'signedOut'

/** Call before a session ends without a sign-out: the open pages still show and hold this visitor's data. */
function rememberVisitor(): void {
  const { id } = useStore().userInfo
  if (!id) return
  writeSession(FORMER, { id, pages: mountedEntries.value.map(({ key }) => key) } satisfies Former)
  setStorage(FORMER, id)
}

/** Ends a session that has expired. Its visitor finds everything again after the next sign-in. */
export function expireSession(): void {
  rememberVisitor()
  useStore().logout()
}

/**
 * Ends the session before the visitor signs in again, or somebody else does. Saved codes of orders stay on the phone
 * until that sign-in.
 */
export function suspendSession(): void {
  rememberVisitor()
  const store = useStore()
  store.setToken('')
  store.setUserInfo({})
  store.setMxUserInfo({})
  store.setMxMemberCardInfo({})
  setVisitorStorage('openid', '')
}

/** Signs the visitor out. Close all pages afterwards. */
export function signOut(): void {
  useStore().logout()
  clearOwnedStorage()
  writeSession(FORMER)
  removeStorage(FORMER)
  closeOwn()
  // Last: when other tabs follow, the phone has forgotten everything else.
  setStorage(SIGNED_OUT, true)
}

/** Begins the session of the visitor whose record a sign-in has returned. */
export function beginSession(user: UserInfo): void {
  const store = useStore()
  // Somebody else may have been signed in until now.
  rememberVisitor()
  const former = readSession<Former>(FORMER)
  const formerId = former?.id ?? getStorage<string>(FORMER) ?? user.id
  writeSession(FORMER)
  removeStorage(FORMER)
  removeStorage(SIGNED_OUT)
  store.forgetVisitor()
  if (formerId !== user.id) {
    // Staff see the names and numbers of buyers, which aren't meant for the phone's new user.
    store.forgetStaff()
    closeOwn()
  }
  // After a restart of the app, the pages hold nothing that the previous visitor has typed or read.
  if (former && formerId !== user.id) resetPages(former.pages)
  else adoptDrafts(user.id)
  clearOwnedStorage(user.id)
  setVisitorStorage('openid', user.openId ?? '')
  keepVisitor(user)
}

let restart: Promise<never> | undefined

/**
 * Follows a sign-in or a sign-out in another tab. Tabs share the phone's storage, and so the session. A tab in which
 * nobody is signed in joins it. A tab of another visitor reloads, as what they have typed there would be sent in the new
 * session: the returned promise then never resolves, and rejects if there is no network. Nor does it resolve after a
 * sign-out, which closes all pages. Otherwise returns `undefined`. The staff's session is only taken over: their pages
 * start again by themselves.
 */
export function followOtherTabs(): Promise<never> | undefined {
  const store = useStore()
  if (store.checkToken !== (getStorage<string>('checkToken') ?? '')) store.restoreStaff()
  const own = store.userInfo.id ?? readSession<Former>(FORMER)?.id
  const current = getStorage<UserInfo>('userInfo')?.id
  if (own && current && own !== current) return (restart ??= reloadFor(current))
  if (own && !current && getStorage(SIGNED_OUT)) return leaveSession()
  if (!store.token && current && phoneToken()) joinSession(current)
  return (restart = undefined)
}

/** Has the same effects as a sign-out in this tab. The pages that have sent a request are gone, so it never resolves. */
function leaveSession(): Promise<never> {
  writeSession(FORMER)
  clearOwnedStorage()
  useStore().restoreSession()
  closeOwn()
  void relaunch('/pages/my/main')
  return new Promise(() => {})
}

/** Has the same effects as a sign-in in this tab. What the visitor has typed before it stays. */
function joinSession(visitor: string): void {
  writeSession(FORMER)
  adoptDrafts(visitor)
  clearOwnedStorage(visitor)
  useStore().restoreSession()
  // After a sign-in in this tab, the page in front would be shown again, and load the visitor's data.
  const page = top.value
  if (page?.shown) void nextTick(() => runHooks(page, 'show'))
}

async function reloadFor(visitor: string): Promise<never> {
  if (!(await hasServer())) {
    restart = undefined
    throw new RequestFailure('Another visitor has signed in')
  }
  closeOwn()
  clearOwnedStorage(visitor)
  location.reload()
  return new Promise(() => {})
}

/** The token that requests are sent with. The store's may be older: other tabs also begin and end sessions. */
const phoneToken = () => getStorage<string>('token') ?? ''

let refreshes = 0
/** The refresh whose response was kept last. */
let keptRefresh = 0

/**
 * Reloads the signed-in visitor's record, with their member cards and balances. Every page that shows a card, points or
 * money calls this when it is shown, and reads them from the store. A response that arrives after a sign-out, or after
 * somebody else has signed in, changes nothing. Rejects if there is no response, and then everything stays as it was.
 */
export async function refreshSession(): Promise<void> {
  const store = useStore()
  const { userInfo: before } = store
  if (!store.token) return
  const token = phoneToken()
  const mine = ++refreshes
  const user = await $http.load<UserInfo>(`${settings.TQV_API}/merchant/auth/refreshMemberInfo`, {})
  // The response to a newer refresh may have arrived first.
  if (phoneToken() !== token || mine < keptRefresh) return
  keptRefresh = mine
  // The visitor may have changed their profile in the meantime, and the response may be older.
  const changes = Object.entries(store.userInfo).filter(([field, value]) => value !== before[field as keyof UserInfo])
  keepVisitor({ ...user, ...Object.fromEntries(changes), mxResult: user.mxResult, token: user.token || token })
}

function keepVisitor(user: UserInfo): void {
  const store = useStore()
  const { cardNo } = store.mxMemberCardInfo
  const member = readMember(user.mxResult)
  const cards = listOf(member.cardListDto)
  store.setUserInfo(user)
  store.setMxUserInfo(member)
  // The card that the visitor has chosen stays chosen as long as they have it.
  store.setMxMemberCardInfo(cards.find((card) => card.cardNo === cardNo) ?? cards[0] ?? {})
  // Set the token last: code that waits for it needs the rest. Don't store the same one again after a refresh: another
  // tab may be ending the session right now.
  if (user.token !== store.token) store.setToken(user.token)
}

/** Returns the member record inside the vendor's response. Empty for visitors who aren't members. */
function readMember(mxResult: string | null | undefined): Partial<MxUserInfo> {
  try {
    return (JSON.parse(mxResult || '{}') as { retVal?: MxUserInfo | null } | null)?.retVal ?? {}
  } catch {
    return {}
  }
}
