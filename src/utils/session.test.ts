import { createPinia, setActivePinia } from 'pinia'
import { defineComponent, nextTick, ref } from 'vue'
import { beforeAll, beforeEach, expect, it } from 'vitest'
import { back, open, relaunch } from '@/kit/nav'
import { usePage } from '@/kit/page'
import { readSession, writeSession } from '@/kit/session'
import { getStorage, setStorage } from '@/kit/storage'
import { useStore } from '@/store'
import type { MxMemberCard, UserInfo } from '@/store'
import { startPages } from '@/kit/testing'
import { layer } from '@/kit/ui'
import { draftKey } from './drafts'
import { $goLogin } from './globalMethods/account'
import { beginSession, expireSession, signOut, suspendSession } from './session'

const user = { token: 't2', id: '2', openId: 'o2', nick: '知夏' } as UserInfo

/** What somebody has typed on a page, by its query. */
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

it.each([
  ['a member', JSON.stringify({ retVal: { memberId: 'm2' } }), { memberId: 'm2' }],
  ['no member', '', {}],
  ['no member, in the words of the vendor', '{"result":0,"retVal":null}', {}],
  ['cut off', '{"retVal":{"mem', {}],
])('keeps who has signed in, with a member record that says: %s', (_, mxResult, member) => {
  beginSession({ ...user, mxResult })
  expect([useStore().token, useStore().userInfo.nick, useStore().mxUserInfo]).toEqual(['t2', '知夏', member])
  expect(getStorage('openid')).toBe('o2')
})

it('shows nobody the card and the contacts of the visitor before', () => {
  const store = useStore()
  store.setCheckToken('staff')
  store.setMxMemberCardInfo({ cardNo: '1' } as MxMemberCard)
  setStorage('contacts', { name: '林疏桐' })
  beginSession(user)
  expect([store.mxMemberCardInfo, store.mxUserInfo, getStorage('contacts')]).toEqual([{}, {}, undefined])
  expect(store.checkToken).toBe('staff')
})

it.each([
  // Who signs in next, how the session ended; what is left of the page, the draft, and what was typed meanwhile.
  ['the same visitor after an expired session', '1', expireSession, ['one', 'one', 'nobody']],
  ['somebody else after an expired session', '2', expireSession, ['', undefined, undefined]],
  ['somebody else whom the visitor lets sign in', '2', suspendSession, ['', undefined, undefined]],
  ['somebody who began to type after a sign-out', '2', signOut, ['one', undefined, 'nobody']],
])('%s finds on the phone what is theirs', async (_, next, end, found) => {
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

it('asks for the sign-in once, not over the sign-in page or a text that was opened there', async () => {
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
