import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createPinia, setActivePinia } from 'pinia'
import { useStore } from '@/store'
import type { MxMemberCard } from '@/store/types'
import { refuse, vendor } from '../../../sandbox/server'
import { answerFetch } from '../../../sandbox/server/testing'
import { getStorage } from './storage'
import {
  getCurrentCard,
  getDistribution,
  getReservationMan,
  getTmplIds,
  isReservationMan,
  refreshMemberInfo,
  requestMsg,
} from './member'

const [silver, gold] = ['V1', 'V2'].map((cardLevel) => ({ cardNo: `62-${cardLevel}`, cardLevel, cardType: 'C' }))
const cardListDto = [silver, gold] as MxMemberCard[]

beforeEach(() => {
  localStorage.clear()
  setActivePinia(createPinia())
})
afterEach(() => vi.unstubAllGlobals())

it.each([
  ['the chosen card', { memberId: '7', cardNo: '62-V2', cardListDto }, 'V2'],
  ['the first one if the chosen one is gone', { memberId: '7', cardNo: '61', cardListDto }, 'V1'],
  ['none for a member without cards', { memberId: '7' }, undefined],
  ['none without a membership', { cardListDto }, undefined],
])('finds the current card: %s', (_, member, level) => {
  useStore().setMxUserInfo(member)
  expect(getCurrentCard()?.cardLevel).toBe(level)
})

it('returns the last travel agency that a member books for', () => {
  const roles = ['1', '2', '2'].map((memberRole, index) => ({ memberRole, companyCode: `C${index}` }))
  expect(isReservationMan()).toBe(false)
  useStore().setMxUserInfo({ memberRoleLDtoList: roles })
  expect(isReservationMan()).toBe(false)
  useStore().setMxUserInfo({ memberId: '7', memberRoleLDtoList: roles })
  expect(getReservationMan()).toEqual(roles[2])
})

it("stores the level of the member's company, and clears it when the member has no company any more", async () => {
  let roles: object[] | null = [{ memberRole: '2', companyCode: 'TRAVEL' }]
  answerFetch(
    vendor.get<object>('/api/member/refreshMemberInfo', () => ({ memberId: '7', memberRoleLDtoList: roles })),
    vendor.post<object, { companyCode: string }>('/api/company/queryCompanyInfo', ({ params }) => ({
      companyCode: params.companyCode,
      levelCode: 'GOLD',
    })),
  )
  expect(await refreshMemberInfo()).toBeUndefined()
  useStore().setMxUserInfo({ memberId: '7' })
  await refreshMemberInfo()
  expect(getStorage('levelCode')).toBe('GOLD')
  roles = null
  expect(await refreshMemberInfo()).toMatchObject({ memberId: '7' })
  expect(getStorage('levelCode')).toBe('')
})

it("loads the visitor's distributor record until there is one, and then reads it from the phone", async () => {
  let sta = 'X'
  const sent = answerFetch(
    vendor.get<object, { openid: string }>('/api/wxMiniApp/getUserinfoByMiniOpenId', ({ params }) => ({
      unionid: `u-${params.openid}`,
    })),
    vendor.get<object, { unionid: string }>('/api/distribution/getMxDistributorBase', ({ params }) => ({
      resultInfo: { id: '9', openid: params.unionid, roleType: 2, parentId: '1', mobile: '138', sta },
    })),
  )
  expect(await getDistribution()).toBeUndefined()
  expect(sent).toHaveLength(0)

  useStore().setUserInfo({ openId: 'o' })
  expect(await getDistribution()).toBeUndefined()
  sta = 'I'
  const distributor = { id: '9', openid: 'u-o', roleType: 2, parentId: '1' }
  expect(await getDistribution()).toEqual(distributor)
  expect(getStorage('distributorBase')).toEqual(distributor)
  const asked = sent.length
  expect(await getDistribution()).toEqual(distributor)
  expect(sent).toHaveLength(asked)
})

it("doesn't keep a distributor record that arrives after the visitor has signed out", async () => {
  answerFetch(
    vendor.get<object>('/api/distribution/getMxDistributorBase', () => {
      useStore().logout()
      return { resultInfo: { id: '9', openid: 'o', sta: 'I' } }
    }),
  )
  useStore().setUserInfo({ openId: 'o', unionid: 'u' })
  expect(await getDistribution()).toBeUndefined()
  expect(getStorage('distributorBase')).toBe('')
})

it("doesn't hold up an order if message templates fail to load or the platform has no messages", async () => {
  answerFetch(vendor.get('/api/microSoftWare/msgtemplate/getTmplIds', () => refuse('busy')))
  expect(await getTmplIds('ticketPayOrderMsg')).toEqual([])
  await requestMsg(['1'])

  const ask = vi.fn(({ complete }: { complete: () => void }) => complete())
  vi.stubGlobal('wx', { requestSubscribeMessage: ask })
  await requestMsg([])
  await requestMsg(['1'])
  expect(ask).toHaveBeenCalledOnce()
})
