import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createPinia, setActivePinia } from 'pinia'
import { refuse, vendor } from '../../../../sandbox/server'
import { answerFetch } from '../../../../sandbox/server/testing'
import { tabSwitches } from '../earnings/kinds'
import { fetchFanOrders, fetchFans, figuresOf } from './api'
import type { FanBusiness } from './api'
import { allTime, periodOf, presets } from './days'
import { acceptInvitation } from './invitation'
import { panelsOf } from './panels'

beforeEach(() => {
  localStorage.clear()
  setActivePinia(createPinia())
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

const page = { firstResult: 0, pageSize: 10 }
const everything = periodOf(allTime)

it.each([
  ['room', 10_001, false, '10001'],
  ['room', 10_000, true, '10000'],
  ['room', 10_001, true, '1.00万'],
  ['shop', 123_999, false, '12.39万'],
  ['ticket', 123_999, true, '123999'],
  ['combination', null, true, '0'],
] as const)('formats the earnings by a fan in %s: %s (in points: %s) as %s', (business, sum, inPoints, earned) =>
  expect(figuresOf(business, { distributorSum: sum, commissions: sum }, inPoints).earned).toBe(earned),
)

const number = '1234567890123456789012'
it.each<[FanBusiness, string, object, string]>([
  ['room', 'fansOrderDetail', { resultInfos: [{ list: [null, { crsNo: '', mxRsvNo: number }] }] }, '****5678'],
  ['room', 'fansOrderDetail', { resultInfos: [{ list: [{ crsNo: number.slice(0, 16) }] }] }, '****56'],
  ['shop', 'shopFansOrderDetail', { resultInfo: [{ orderNo: null }] }, '****'],
  [
    ...(['combination', 'findCombinationDistributorDetailList'] as const),
    { resultInfo: [{ mxDistributorCombinationDetailDtoList: [{ orderNo: number }] }] },
    '****9012',
  ],
  ['ticket', 'findTicketDistributorOrderDetail', { resultInfos: [{ mainOrderCcode: number }] }, '****9012'],
])('loads the orders of a fan of %s (%s)', async (business, path, answer, shown) => {
  answerFetch(vendor.get<object>(`/api/distribution/${path}`, () => ({ resultCode: 0, totalRows: 1, ...answer })))
  const { datas } = await fetchFanOrders(business, '9', { id: '1', openId: 'o' }, everything, page)
  expect(datas).toEqual([{ earned: '0', total: '0', number: shown }])
})

it('doesn’t treat a refusal as an empty list of fans', async () => {
  answerFetch(
    vendor.get<object>('/api/distribution/shopFansOrders', () => ({ resultCode: 7, resultMessage: '系统繁忙' })),
  )
  await expect(fetchFans('shop', '9', everything, page)).rejects.toThrow('系统繁忙')
})

it('counts days in the destination’s time zone', () => {
  // The new year has already begun at the destination.
  vi.useFakeTimers({ now: Date.parse('2025-12-31T17:00:00Z') })
  expect(presets().map(periodOf)).toEqual([
    { beginDate: '2025-12-31T00:00:00', endDate: '2025-12-31T23:59:59' },
    { beginDate: '2026-01-01T00:00:00', endDate: '2026-01-01T23:59:59' },
    { beginDate: '2026-01-01T00:00:00', endDate: '2026-01-31T23:59:59' },
  ])
})

it.each([
  [{}, ['客房', '商城'], 'room'],
  [{ isOpenCmsDistributor: 'F', isTicketDistrubution: 'T' }, ['商城', '门票'], 'shop'],
  // No tab is chosen if there are only combinations.
  [
    { isOpenCmsDistributor: 'F', isShowShopDistribution: '', isOpenCombinationDistributor: 'T' },
    ['组合产品'],
    undefined,
  ],
  [{ customizeTabDisMenu: 'ggTrip,nothing,combination' }, ['观光游轮', '组合'], 'ticket'],
  [{ customizeTabDisMenu: 'chuzhi,room' }, ['储值', '客房'], 5],
  [{ customizeTabDisMenu: 'nothing' }, ['客房', '商城'], 'room'],
])('with %j, shows the tabs %j and opens %s first', (switches, names, first) => {
  const menu = panelsOf({ ...tabSwitches, ...switches })
  expect(menu.tabs.map(({ name }) => name)).toEqual(names)
  expect(menu.first).toBe(first)
})

it('treats a refusal as “already a fan” only after a lost response', async () => {
  const path = '/api/distribution/developFansHFive'
  const accept = () => acceptInvitation('F,9,wx')
  const refusing = (message: string) => answerFetch(vendor.get(path, () => refuse(message)))

  refusing('')
  expect(await accept()).toEqual({ picture: 'fansFail', text: '您已经是别人的粉丝' })
  expect(await acceptInvitation('')).toMatchObject({ picture: 'fansFail' })
  refusing('活动已结束')
  expect(await accept()).toEqual({ picture: 'fansFail', text: '活动已结束' })

  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('offline')))
  await expect(accept()).rejects.toBeTruthy()
  refusing('')
  expect(await accept()).toEqual({ text: '您已经是粉丝了' })
  expect(await acceptInvitation('F,8,wx')).toMatchObject({ text: '您已经是别人的粉丝' })

  const sent = answerFetch(vendor.get(path, () => null))
  expect(await accept()).toEqual({ picture: 'fansSuccess', text: '您已经成为粉丝' })
  expect(JSON.parse((await sent[0]!.json()).queryParams)).toMatchObject({ distributorId: '9' })
})
