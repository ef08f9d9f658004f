import { beforeEach, expect, it, vi } from 'vitest'
import { createPinia, setActivePinia } from 'pinia'
import { vendor } from '../../../../sandbox/server'
import { answerFetch } from '../../../../sandbox/server/testing'
import { choosePackages, promotionLists, readPackage } from './goods'
import type { PackageRecord, Wish } from './goods'
import { describeRule } from './rooms'
import type { CommissionRule } from './rooms'

beforeEach(() => {
  localStorage.clear()
  setActivePinia(createPinia())
  return () => vi.unstubAllGlobals()
})

const pack = (facts: Partial<PackageRecord>, minPrice: number | null = 100) =>
  readPackage({ productCode: 'P', packProductDto: { minPrice }, ...facts })
const rates = { firstDistributorRate: 100, secondDistributorRate: 50 }

it.each<[string, Partial<PackageRecord>, number, [number, number, number]]>([
  ['a percentage', { basicCommissionsType: 'scale', commissions: 15, ...rates }, 8.2, [1.23, 0.61, 1.84]],
  ['an amount', { basicCommissionsType: 'fixed', commissions: 4.35, ...rates }, 8.2, [4.35, 2.17, 6.52]],
  ['an unknown kind of commission', { basicCommissionsType: 'other', commissions: 15, ...rates }, 8.2, [0, 0, 0]],
  ['no rates', { basicCommissionsType: 'fixed', commissions: 15 }, 8.2, [0, 0, 0]],
])('cuts the rewards of a package with %s', (_, facts, price, [first, second, both]) => {
  expect(pack(facts, price)).toMatchObject({
    memberCommissions: first,
    commanderCommissions: second,
    allCommissions: both,
  })
})

it('lists the packages that can be bought, filtered by words and sorted in every order', () => {
  const fixed = { basicCommissionsType: 'fixed', secondDistributorRate: 100 }
  const all = [
    pack({ productCode: 'A', descript: '茶山一日', commissions: 1, ...fixed }),
    pack({ productCode: 'B', descript: '茶山两日', commissions: 3, ...fixed }),
    pack({ productCode: 'C', descript: '温泉', commissions: 9, ...fixed }),
    pack({ productCode: 'D', descript: '茶山三日', commissions: 9, ...fixed }, null),
  ]
  const ids = (wish: Partial<Wish>) =>
    choosePackages(all, { order: 'newest', words: '', hotelCode: '', ...wish }).map(({ id }) => id)
  expect(ids({})).toEqual(['A', 'B', 'C'])
  expect(ids({ words: '茶山' })).toEqual(['A', 'B'])
  expect(ids({ words: '茶山', order: 'reward' })).toEqual(['B', 'A'])
})

it('lets the list grow if the vendor returns no total, and skips malformed records', async () => {
  answerFetch(
    vendor.post<unknown>('/api/hotel/pageTicketList', () => ({
      shopTicketList: [null, { goodsName: '没有编号' }, { productCode: 'T1', picture: 'a.jpg;b.jpg', price: '19' }],
      total: '0',
    })),
  )
  const wish: Wish = { order: 'newest', words: '', hotelCode: '' }
  const answer = await promotionLists().ticket(wish, { pageNo: 1, pageSize: 10, firstResult: 0 })
  expect(answer).toMatchObject({ total: 999, records: [{ id: 'T1', picture: 'a.jpg', price: 19, allCommissions: 0 }] })
})

it.each<[CommissionRule, string[]]>([
  [{ type: 'QUOTA_RNS', cmsRatio: 30, cmsRatioDetail: 100 }, ['30元定额（按每间夜）']],
  [{ type: 'RATIO_ALL', cmsRatio: '5', cmsRatioDetail: '80' }, ['5%按比例-实际离店总房费', '一级占比80%']],
  [{ type: 'NEW', cmsRatio: 5, floorsNight: 2 }, ['5', '保底间夜数：2']],
  [
    { type: 'RATIO_ALL', cmsRatio: 0, dateRange: '[{"beginDate":"2027-05-01","endDate":"2027-05-05"}]' },
    ['不可使用时间段：2027-05-01至2027-05-05'],
  ],
  [{ type: null, dateRange: '待定' }, []],
])('describes a commission rule: %o', (rule, lines) => {
  expect(describeRule(rule)).toEqual(lines)
})
