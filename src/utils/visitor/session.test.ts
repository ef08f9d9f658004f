import { createPinia, setActivePinia } from 'pinia'
import { defineComponent, nextTick, ref, watch } from 'vue'
import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { hasServer } from '@/kit/chunks'
import { back, getPages, open, relaunch } from '@/kit/nav'
import { whenOnline } from '@/kit/network'
import { usePage } from '@/kit/page'
import { readSession, writeSession } from '@/kit/session'
import { getStorage, setStorage } from '@/kit/storage'
import { uploadFile } from '@/kit/transfer'
import { sleep } from '@/kit/turns'
import { readIdCard } from '@/pages/myPKG/contacts/api'
import { useStore } from '@/store'
import type { MxMemberCard, UserInfo } from '@/store'
import { startPages } from '@/kit/testing'
import { layer } from '@/kit/ui'
import { app, features, refuse } from '../../../sandbox/server'
import { answerFetch, duringNextCall } from '../../../sandbox/server/testing'
import { draftKey } from './drafts'
import { $checkGoLogin, $goLogin } from '../globalMethods/account'
import { uploadPicture } from '../globalMethods/phone'
import { $http, checkBeforeRequests } from '../requests/http'
import { streamText } from '../requests/httpStream'
import { beginSession, expireSession, followOtherTabs, refreshSession, signOut, suspendSession } from './session'

vi.mock(import('@/kit/chunks'), async (original) => ({ ...(await original()), hasServer: vi.fn(async () => true) }))
vi.mock(import('@/kit/transfer'), async (original) => ({
  ...(await original()),
  uploadFile: vi.fn(async () => ({ status: 200, text: '{}' })),
}))

const user = { token: 't2', id: '2', openId: 'o2', nick: '知夏' } as UserInfo

/** What was typed on each page, by the `name` in its query. */
const typed: Record<string, { value: string }> = {}
const FormPage = defineComponent(() => {
  const { name = '' } = usePage().options
  const text = (typed[name] = ref(''))
  return () => text.value
})
beforeAll(() => startPages({ '/pages/search/main': FormPage }))

beforeEach(() => {
  setActivePinia(createPinia())
  sessionStorage.clear()
})

afterEach(() => vi.unstubAllGlobals())

it.each([
  ['is complete', JSON.stringify({ retVal: { memberId: 'm2' } }), { memberId: 'm2' }],
  ['is empty', '', {}],
  ['is the vendor’s response without a member', '{"result":0,"retVal":null}', {}],
  ['was cut off', '{"retVal":{"mem', {}],
])('begins a session with a member record that %s', (_, mxResult, member) => {
  beginSession({ ...user, mxResult })
  expect([useStore().token, useStore().userInfo.nick, useStore().mxUserInfo]).toEqual(['t2', '知夏', member])
  expect(getStorage('openid')).toBe('o2')
})

it('removes the previous visitor’s card and contacts', () => {
  const store = useStore()
  store.setCheckToken('staff')
  store.setMxMemberCardInfo({ cardNo: '1' } as MxMemberCard)
  setStorage('contacts', { name: '林疏桐' })
  beginSession(user)
  expect([store.mxMemberCardInfo, store.mxUserInfo, getStorage('contacts')]).toEqual([{}, {}, undefined])
  expect(store.checkToken).toBe('staff')
})

it.each([
  ['the same visitor signs in', '1', suspendSession, 'staff'],
  ['another visitor signs in', '2', suspendSession, ''],
  ['another visitor signs in during the session', '2', () => {}, ''],
  ['another visitor signs in after a sign-out', '2', signOut, 'staff'],
])('ends the staff’s session only if another visitor signs in without a sign-out: %s', (_, next, end, left) => {
  const store = useStore()
  store.setUserInfo({ ...user, id: '1' })
  end()
  store.setCheckToken('staff')
  // The phone has ended the app in the background.
  sessionStorage.clear()
  beginSession({ ...user, id: next })
  expect(store.checkToken).toBe(left)
})

const cards = ['silver', 'gold'].map((cardNo, index) => ({ cardNo, accountBalance: index }))
const withCards = (...cardListDto: object[]): UserInfo => ({
  ...user,
  mxResult: JSON.stringify({ retVal: { memberId: 'm2', couponNum: cardListDto.length, cardListDto } }),
})

it.each([
  ['the chosen card with its new balance', [cards[0]!, { ...cards[1]!, accountBalance: 9 }], ['gold', 9, 'gold']],
  ['the first card if the chosen one is gone', [cards[0]!], ['silver', 0, 'silver']],
  ['no card if there is none left', [], [undefined, undefined, undefined]],
])('after a refresh, shows %s', async (_, now, shown) => {
  answerFetch(features.post<UserInfo>('/merchant/auth/refreshMemberInfo', () => withCards(...now)))
  const store = useStore()
  beginSession(withCards(...cards))
  expect(store.mxMemberCardInfo.cardNo).toBe('silver')
  store.setMxMemberCardInfo(cards[1]!)
  await refreshSession()
  const { mxMemberCardInfo: card, mxUserInfo: member } = store
  expect([card.cardNo, member.accountBalance, member.cardNo]).toEqual(shown)
  expect(member.couponNum).toBe(now.length)
})

it('keeps what the visitor changes during a refresh, and shows their new balance', async () => {
  answerFetch(features.post<UserInfo>('/merchant/auth/refreshMemberInfo', () => withCards(...cards)))
  const store = useStore()
  beginSession(user)
  duringNextCall(() => store.updateUserInfo({ nick: '雾里' }))
  await refreshSession()
  expect([store.userInfo.nick, store.mxUserInfo.couponNum]).toEqual(['雾里', 2])
})

it('resolves only once the balances are up to date, even if another page has started a newer refresh', async () => {
  answerFetch(features.post<UserInfo>('/merchant/auth/refreshMemberInfo', () => withCards(...cards)))
  beginSession(user)
  // A page that had no network retries as soon as any response arrives.
  whenOnline(() => void refreshSession())
  await refreshSession()
  expect(useStore().mxUserInfo.couponNum).toBe(2)
})

it('shows the balances of the newest response, even if a newer request fails', async () => {
  const [silver, both] = [withCards(cards[0]!), withCards(...cards)]
  const responses = [() => silver, () => refuse('系统繁忙'), () => sleep(50).then(() => silver), () => both]
  answerFetch(features.post<UserInfo>('/merchant/auth/refreshMemberInfo', () => responses.shift()!()))
  beginSession(user)
  const store = useStore()
  await Promise.allSettled([refreshSession(), refreshSession()])
  expect(store.mxUserInfo.couponNum).toBe(1)
  await Promise.all([refreshSession(), refreshSession()])
  expect(store.mxUserInfo.couponNum).toBe(2)
})

it.each([
  ['a sign-out', signOut, ''],
  ['a sign-out in another tab', () => setStorage('token', ''), ''],
  ['another visitor has signed in', () => beginSession({ ...user, id: '3', token: 't3' }), 't3'],
])('ignores the response to a refresh after %s', async (_, meanwhile, token) => {
  const answer = vi.fn(() => {
    meanwhile()
    return withCards(...cards)
  })
  answerFetch(features.post<UserInfo>('/merchant/auth/refreshMemberInfo', answer))
  beginSession(user)
  void refreshSession()
  await vi.waitFor(() => expect(answer).toHaveBeenCalled())
  await sleep(20)
  expect([getStorage('token'), useStore().mxUserInfo, useStore().mxMemberCardInfo]).toEqual([token, {}, {}])
})

it('doesn’t bring back a session that another tab ends while a refresh is being stored', async () => {
  answerFetch(features.post<UserInfo>('/merchant/auth/refreshMemberInfo', () => withCards(...cards)))
  beginSession(user)
  const stop = watch(
    () => useStore().userInfo,
    () => setStorage('token', ''),
    { flush: 'sync' },
  )
  await refreshSession()
  stop()
  expect(getStorage('token')).toBe('')
})

it.each([
  // Who signs in next, and how the session ended; what is left of the page, of the draft, and of what was typed since.
  ['the same visitor after an expired session', '1', expireSession, ['one', 'one', 'nobody']],
  ['another visitor after an expired session', '2', expireSession, ['', undefined, undefined]],
  ['another visitor after a suspended session', '2', suspendSession, ['', undefined, undefined]],
  ['a visitor who began to type after a sign-out', '2', signOut, ['one', undefined, 'nobody']],
])('shows only their own input to %s', async (_, next, end, found) => {
  useStore().setUserInfo({ ...user, id: '1' })
  await relaunch('/pages/home/main')
  await open('/pages/search/main', { name: 'before' })
  typed.before!.value = 'one'
  writeSession(draftKey('1', 'form'), 'one')
  end()
  writeSession(draftKey('', 'other'), 'nobody')
  await open('/pages/search/main', { name: 'after' })
  typed.after!.value = 'later'
  await open('/pages/login/main')

  beginSession({ ...user, id: next })
  await back()
  expect(typed.after!.value).toBe('later')
  await back()
  await nextTick()
  expect([typed.before!.value, readSession(draftKey('1', 'form')), readSession(draftKey(next, 'other'))]).toEqual(found)
})

it.each([
  ['another visitor', '2', () => {}, []],
  ['another visitor, after the phone has ended the app', '2', () => sessionStorage.clear(), []],
  ['the same visitor', '1', () => {}, ['7', '8']],
  ['the same visitor, after the phone has ended the app', '1', () => sessionStorage.clear(), ['7', '8']],
])('closes pages with a visitor’s records unless the same one signs in: %s', async (_, next, meanwhile, found) => {
  useStore().setUserInfo({ ...user, id: '1' })
  await relaunch('/pages/home/main')
  await open('/pages/myPKG/order/detail', { orderId: '7' })
  await open('/pages/myPKG/contacts/addAddr')
  expireSession()
  // Opened from a list that is still shown.
  await open('/pages/myPKG/order/detail', { orderId: '8' })
  await open('/pages/login/main')
  meanwhile()
  beginSession({ ...user, id: next })
  const routes = getPages().map(({ route, options }) => options.orderId ?? route)
  expect(routes.filter((one) => !one.includes('/'))).toEqual(found)
  expect(routes).toContain('pages/myPKG/contacts/addAddr')
})

/** Signs a visitor in as a second tab does: both tabs share the phone's storage, but not the store. */
function signInElsewhere(id: string) {
  setStorage('userInfo', { ...user, id })
  setStorage('token', user.token)
}

it.each([
  ['reloads', 'another visitor signs in', '2', () => {}, 0, 1],
  ['reloads', 'another visitor signs in after the session has expired here', '2', expireSession, 0, 1],
  ['goes on', 'the same visitor signs in', '1', expireSession, 4, 0],
  ['goes on', 'another visitor signs in after a sign-out here', '2', signOut, 4, 0],
])('%s if in a second tab %s', async (_, __, next, end, sent, reloads) => {
  const receive = vi.fn(() => null)
  answerFetch(app.post('/order', receive))
  const reload = vi
    .spyOn(location, 'reload')
    .mockClear()
    .mockImplementation(() => {})
  checkBeforeRequests(followOtherTabs)
  useStore().setUserInfo({ ...user, id: '1' })
  writeSession(draftKey('1', 'form'), 'one')
  end()
  writeSession(draftKey('', 'other'), 'nobody')
  await $http.post('/order')
  receive.mockClear()
  vi.mocked(uploadFile).mockClear()

  signInElsewhere(next)
  const requests = [
    $http.post('/order'),
    streamText('/order', {}).next(),
    uploadPicture('blob:1'),
    readIdCard('blob:2'),
  ]
  for (const request of requests) request.catch(() => {})
  await sleep(20)
  const sentCount = receive.mock.calls.length + vi.mocked(uploadFile).mock.calls.length
  expect([sentCount, reload.mock.calls.length]).toEqual([sent, reloads])
  expect(useStore().userInfo.id === next).toBe(!reloads)
  expect(readSession(draftKey('1', 'form'))).toBe(sent && end !== signOut ? 'one' : undefined)
  expect(readSession(draftKey(next, 'other'))).toBe(sent ? 'nobody' : undefined)
})

it('doesn’t reload for another visitor before there is a network', async () => {
  const reload = vi
    .spyOn(location, 'reload')
    .mockClear()
    .mockImplementation(() => {})
  useStore().setUserInfo({ ...user, id: '1' })
  followOtherTabs()
  signInElsewhere('2')
  vi.mocked(hasServer).mockResolvedValueOnce(false)
  await expect(followOtherTabs()).rejects.toThrow()
  expect(reload).not.toHaveBeenCalled()
  void followOtherTabs()
  await vi.waitFor(() => expect(reload).toHaveBeenCalled())
})

it.each([
  ['signs out in another tab', signOut],
  [
    'was followed there by another one, while this tab was frozen',
    () => {
      signOut()
      beginSession({ ...user, id: '3' })
      signOut()
    },
  ],
])('closes the pages of a visitor who %s', async (_, endSession) => {
  beginSession(user)
  const store = useStore()
  await relaunch('/pages/search/main', { name: 'address' })
  // The other tab has the same storage, but a store of its own.
  setActivePinia(createPinia())
  endSession()
  expect(store.userInfo.nick).toBe('知夏')
  setActivePinia(store._p)
  void followOtherTabs()
  expect([store.token, store.userInfo, getPages().map(({ route }) => route)]).toEqual(['', {}, ['pages/my/main']])
  expect(followOtherTabs()).toBeUndefined()
})

it('follows the staff’s sign-in in another tab, and closes their sign-in prompt', async () => {
  await relaunch('/pages/home/main')
  const signedIn = $checkGoLogin()
  expect(layer.dialogs).toHaveLength(1)
  setStorage('checkUserInfo', { name: '龙海川' })
  setStorage('checkToken', 'staff')
  void followOtherTabs()
  await signedIn
  expect([useStore().checkUserInfo.name, layer.dialogs]).toEqual(['龙海川', []])
})

it('closes a sign-in prompt when the visitor signs in in another tab', async () => {
  await relaunch('/pages/home/main')
  const signedIn = $goLogin()
  expect(layer.dialogs).toHaveLength(1)
  signInElsewhere('2')
  void followOtherTabs()
  await signedIn
  expect([layer.dialogs, getPages().map(({ route }) => route)]).toEqual([[], ['pages/home/main']])
})

it('shows no balances of an ended session to a visitor who leaves the sign-in page without signing in', () => {
  const store = useStore()
  store.setMxUserInfo({ memberId: 'm' })
  store.setMxMemberCardInfo({ cardNo: 'gold', memberBalanceUsable: 850 })
  setStorage('keptTickets', ['at the gate'])
  suspendSession()
  expect([store.mxUserInfo, store.mxMemberCardInfo, getStorage('keptTickets')]).toEqual([{}, {}, ['at the gate']])
})

it('prompts for the sign-in once, and not above the sign-in page or an article that was opened there', async () => {
  await relaunch('/pages/home/main')
  void $goLogin()
  void $goLogin()
  expect(layer.dialogs).toHaveLength(1)
  layer.dialogs[0]!.answer(true)
  await nextTick()
  void $goLogin()
  await open('/pages/article/main')
  void $goLogin()
  expect(layer.dialogs).toHaveLength(0)
})
