import { beforeEach, afterEach, expect, it, vi } from 'vitest'
import { createPinia, setActivePinia } from 'pinia'
import { vendor } from '../../../../sandbox/server'
import { answerFetch } from '../../../../sandbox/server/testing'
import { amountOf, captionOf } from './amounts'
import { fetchRanking } from './api'
import type { RankingResponse } from './api'
import { businessesFor, businessSwitches, measuresFor } from './choices'

beforeEach(() => setActivePinia(createPinia()))
afterEach(() => vi.unstubAllGlobals())

it.each([
  [{ sum: 15_200.5 }, 'ALLSUM', false, '', '¥15200.5', '总收益(元)'],
  [{ sum: 9999 }, 'CMS', true, '', '¥9999', '总收益(积分)'],
  [{ sum: 10_000 }, 'CMS', true, '', '¥1.00万', '总收益(积分)'],
  [{ sum: 12_345 }, 'FANS', true, 'Point', '1.23万积分', '总收益(积分)'],
  // The rewards for fans can be in money even if those for orders are in points.
  [{ sum: 12 }, 'FANS', true, 'Commissions', '¥12', '总收益(元)'],
  [{ sum: 12 }, 'SHOP', false, 'Point', '¥12', '总收益(元)'],
  [{ sum: null }, 'ALLSUM', false, '', '¥0', '总收益(元)'],
] as const)(
  'formats %o of %s (in points: %s, rewards for fans: "%s") as %s',
  (ranked, type, inPoints, fansMode, amount, caption) => {
    const style = { type, measure: 'COMMISSION', inPoints, fansMode } as const
    expect([amountOf(ranked, style), captionOf(style)]).toEqual([amount, caption])
  },
)

it('gives the total of orders in yuan, even to a distributor who earns points', () => {
  expect(captionOf({ type: 'SHOP', measure: 'ORDERPRICE', inPoints: true, fansMode: 'Point' })).toBe('订单总额(元)')
})

it('offers only the businesses and measures that can be combined and are switched on', () => {
  const on = Object.fromEntries(Object.keys(businessSwitches).map((name) => [name, 'T'])) as typeof businessSwitches
  const offered = (...args: Parameters<typeof businessesFor>) => businessesFor(...args).map(({ text }) => text)
  expect(offered('COMMISSION', on)).toEqual(['汇总', '组合', '门票', '粉丝', '会员', '商品', '客房'])
  expect(offered('ORDERPRICE', on)).toEqual(['汇总', '会员', '商品', '客房'])
  expect(offered('COMMISSION', businessSwitches)).toEqual(['汇总', '商品', '客房'])
  expect(measuresFor('FANS').map(({ text }) => text)).toEqual(['收益总额'])
  expect(measuresFor('SHOP')).toHaveLength(2)
})

it('loads a ranking with gaps and no place for the visitor, and rejects if the vendor refuses', async () => {
  let answer: RankingResponse = { resultCode: 0, totalRows: 31, resultInfos: [null, { totalOrder: 1 }] as never }
  answerFetch(vendor.get<RankingResponse>('/api/distribution/distributionRank.json', () => answer))
  const ask = () =>
    fetchRanking(
      { id: '9' },
      { type: 'ALLSUM', period: 'ALL', queryType: 'COMMISSION' },
      { firstResult: 30, pageSize: 30, pageNo: 2 },
    )
  expect(await ask()).toEqual({ datas: [{ totalOrder: 1 }], totalRows: 31, own: {} })
  answer = { resultCode: -1, resultMessage: '排行榜正在统计' }
  await expect(ask()).rejects.toThrow('排行榜正在统计')
})
