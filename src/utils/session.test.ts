import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it } from 'vitest'
import { getStorage, setStorage } from '@/kit/storage'
import { useStore } from '@/store'
import type { MxMemberCard, UserInfo } from '@/store'
import { beginSession } from './session'

const user = { token: 't2', id: '2', openId: 'o2', nick: '知夏' } as UserInfo

beforeEach(() => setActivePinia(createPinia()))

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
