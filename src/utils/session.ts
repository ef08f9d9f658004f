import { closeOwn, live, renew } from '@/kit/nav'
import { readSession, writeSession } from '@/kit/session'
import { getStorage, removeStorage, setStorage } from '@/kit/storage'
import { settings } from '@/settings'
import { useStore } from '@/store'
import type { MxUserInfo, UserInfo } from '@/store'
import { adoptDrafts } from './drafts'
import { $http } from './http'
import { listOf } from './oddAnswers'
import { clearOwnedStorage, setVisitorStorage } from './visitorStorage'

/**
 * How a visitor's session begins and ends. Pages need not care who is signed in: when somebody else signs in on the
 * same phone, those that were open before begin anew, and those of one record of the former visitor's (`own` in the
 * route table) close.
 */

/** Whose session has ended without a sign-out, and the pages that were open then. */
interface Former {
  id: string
  pages: number[]
}
/** Also in the phone's storage, there the `id` alone: it outlives the app's end, as open pages and the staff's session. */
const FORMER = 'formerVisitor'

/** Call before a session is taken from its visitor: their pages still show, and hold, what is theirs. */
function rememberVisitor(): void {
  const { id } = useStore().userInfo
  if (!id) return
  writeSession(FORMER, { id, pages: live.value.map(({ key }) => key) } satisfies Former)
  setStorage(FORMER, id)
}

/** The session has run out. Its visitor finds everything again after the next sign-in. */
export function expireSession(): void {
  rememberVisitor()
  useStore().logout()
}

/** The visitor is about to sign in, anew or as somebody else. Codes of what was bought stay on the phone until then. */
export function suspendSession(): void {
  rememberVisitor()
  const store = useStore()
  store.setToken('')
  store.setUserInfo({})
  store.setMxUserInfo({})
  store.setMxMemberCardInfo({})
  setVisitorStorage('openid', '')
}

/** The visitor signs out. Close all pages then. */
export function signOut(): void {
  useStore().logout()
  clearOwnedStorage()
  writeSession(FORMER)
  removeStorage(FORMER)
  closeOwn()
}

/** Begins the session of the visitor with whose record a sign-in was answered. */
export function beginSession(user: UserInfo): void {
  const store = useStore()
  // Somebody else may have been signed in until now.
  rememberVisitor()
  const former = readSession<Former>(FORMER)
  const formerId = former?.id ?? getStorage<string>(FORMER) ?? user.id
  writeSession(FORMER)
  removeStorage(FORMER)
  store.forgetVisitor()
  if (formerId !== user.id) {
    // The names and numbers of buyers aren't for whoever has the phone now.
    store.forgetStaff()
    closeOwn()
  }
  // After a restart of the app nothing is left of what the former visitor has typed and read.
  if (former && formerId !== user.id) renew(former.pages)
  else adoptDrafts(user.id)
  clearOwnedStorage(user.id)
  setVisitorStorage('openid', user.openId ?? '')
  keepVisitor(user)
}

let newestRefresh = 0

/**
 * Loads anew who is signed in, with their member cards and balances. Every page that shows a card, points or money does
 * so when it is shown, and reads them from the store. An answer that comes after a sign-out, or after somebody else has
 * signed in, changes nothing. Rejects where there is none; then everything stays as it was.
 */
export async function refreshSession(): Promise<void> {
  const store = useStore()
  const { token } = store
  if (!token) return
  const mine = ++newestRefresh
  const user = await $http.load<UserInfo>(`${settings.TQV_API}/merchant/auth/refreshMemberInfo`, {})
  if (mine === newestRefresh && store.token === token) keepVisitor({ ...user, token: user.token || token })
}

function keepVisitor(user: UserInfo): void {
  const store = useStore()
  const { cardNo } = store.mxMemberCardInfo
  const member = readMember(user.mxResult)
  const cards = listOf(member.cardListDto)
  store.setUserInfo(user)
  store.setMxUserInfo(member)
  // The card that the visitor has chosen stays theirs as long as they have it.
  store.setMxMemberCardInfo(cards.find((card) => card.cardNo === cardNo) ?? cards[0] ?? {})
  // Last: whoever waits for it finds the rest in its place.
  store.setToken(user.token)
}

/** The vendor's member record in its whole answer. Nothing for visitors who aren't members. */
function readMember(mxResult: string | null | undefined): Partial<MxUserInfo> {
  try {
    return (JSON.parse(mxResult || '{}') as { retVal?: MxUserInfo | null } | null)?.retVal ?? {}
  } catch {
    return {}
  }
}
