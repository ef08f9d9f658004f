import { expect, it } from 'vitest'
import type { SpecPrices, TicketProduct, TimeSlot } from '../types'
import { chosenSlot, productLines, slotsOn, specLines, whyNotFewer, whyNotMore } from './choice'
import type { OrderLine, TicketChoice } from './choice'
import { choice, line, product, slot } from './testing'

const nothing = { specs: {}, counts: {}, holders: {} }
const now = Date.parse('2024-05-01T10:00+08:00')

it.each<[string, Partial<TimeSlot>, string, number]>([
  ['is still to come', {}, '2024-05-01', 9],
  ['has begun', { beginTime: '09:59:00' }, '2024-05-01', 0],
  ['has begun, but is still on sale', { beginTime: '09:00:00', latestRsvTime: '10:30:00' }, '2024-05-01', 9],
  ['is no longer on sale', { latestRsvTime: '09:30:00' }, '2024-05-01', 0],
  ['begins earlier, but on another day', { beginTime: '09:00:00' }, '2024-05-02', 9],
  ['is closed', { isOpen: 'F' }, '2024-05-02', 0],
])('returns what is left of a slot that %s', (_, facts, date, left) => {
  const record = { ...slot(), beginTime: '11:00:00', endTime: '12:00:00', ...facts }
  const [read] = slotsOn(date, [record], now)
  expect(read!.saleAmount).toBe(left)
  expect(read!.valueCode).toBe(`T1;上午场;${record.beginTime};12:00:00`)
})

it('keeps the chosen slot as long as it is available', () => {
  const slots = [slot({ code: 'a', saleAmount: 0 }), slot({ code: 'b' }), slot({ code: 'c' })]
  expect(['c', 'a', ''].map((code) => chosenSlot(slots, code)?.code)).toEqual(['c', 'b', 'b'])
})

it.each<[Partial<TicketProduct>, number, string | undefined]>([
  [{}, 1, undefined],
  [{ purchaseLimit: 0, resrvNumMin: 2 }, 1, undefined],
  [{ purchaseLimit: 1, resrvNumMin: 2 }, 2, '最少购买2张'],
  [{ purchaseLimit: 1 }, 1, undefined],
])('returns the initial count of a product with %o: %i, and the fault for fewer: %s', (facts, number, fault) => {
  const [first] = productLines([{ ...product, ...facts }], nothing)
  expect([first!.number, whyNotFewer(first!)]).toEqual([number, fault])
})

it('requires no product that isn’t sold that day, and keeps the number that was bought before', () => {
  const closed: TicketProduct = { ...product, isClosed: 'T', purchaseLimit: 1, resrvNumMin: 1 }
  const lines = productLines([closed, { ...product, productCode: 'P2' }], nothing)
  expect(lines.map(({ number, least }) => [number, least])).toEqual([[0, 0], [1, 0]]) // prettier-ignore
  // The draft of an unfinished order for the same product still has another count.
  expect(productLines([product], { ...nothing, counts: { P1: 5 } }, 2)[0]!.number).toBe(2)
})

const frames = [{ linkThirdCode: 'L1', saleNum: 2, timeFrameCode: 'T1', timeFrameName: '', beginTime: '', endTime: '' }]
it.each<[string, Partial<TicketProduct>, [number: number, least: number]]>([
  ['sold out', { saleNum: 0 }, [0, 0]],
  ['sold out in the slot', { timeFrameList: [{ ...frames[0]!, saleNum: 0 }] }, [0, 0]],
  ['sold out, but not in the slot', { saleNum: 0, timeFrameList: frames }, [2, 2]],
  ['of unknown stock', { saleNum: null }, [2, 2]],
])('requires the minimum of a product only if it is available: one that is %s', (_, facts, expected) => {
  const limited = { ...product, purchaseLimit: 1 as const, resrvNumMin: 2, ...facts }
  const [first] = productLines([limited, product], { ...nothing, counts: { P1: 2 } }, undefined, slot())
  expect([first!.number, first!.least]).toEqual(expected)
})

const area = { subAreaCode: 'A', subAreaName: '堂前区', saleNum: 3 }
const atSlot = { slots: [slot({ saleAmount: 4 })], slot: slot({ saleAmount: 4 }) }
it.each<[string, Partial<OrderLine>, Partial<TicketChoice>, string | undefined]>([
  ['on a closed day', { isClosed: 'T', resrvNumMax: 1 }, {}, '该日期不可购买'],
  ['up to the limit', { resrvNumMax: 2, number: 2, saleNum: 2 }, {}, '当前产品每人限购2张'],
  ['up to the stock', { number: 10 }, {}, '当前产品已经达到可售数量'],
  ['up to the product’s stock in the slot', { number: 2, timeFrameList: frames }, atSlot, '当前产品已经达到可售数量'],
  [
    'of a product that isn’t sold in the slot',
    { number: 0, timeFrameList: [{ ...frames[0]!, linkThirdCode: 'L2' }] },
    atSlot,
    '当前产品已经达到可售数量',
  ],
  ['up to the total stock of the slot', { number: 4 }, atSlot, '已超过可售数量'],
  ['up to the number of seats', { number: 3 }, { ...atSlot, areas: [area], area }, '已超过可售数量'],
  ['below all these limits', { number: 2, resrvNumMax: 3 }, { ...atSlot, areas: [area], area }, undefined],
])('limits the tickets that can be added: %s', (_, facts, place, fault) => {
  expect(whyNotMore(line(facts), choice(place))).toBe(fault)
})

/* ---------- sold by specification ---------- */

const group = (key: string, values: string[], isOpenSingularDiff: 'T' | 'F' = 'F') => ({
  key,
  name: key,
  isOpenSingularDiff,
  specArgs: values.map((specValue) => ({ specValue, joinSpecValue: specValue === '儿童' ? '成人' : '' })),
})
const skus = (...groups: string[]) => groups.map((skuGroup) => ({ ...product, skuGroup }))
const named = (prices: SpecPrices, hasCompanions: boolean, specs = {}) => {
  const { specList, products } = specLines(prices, { hasCompanions }, { ...nothing, specs })
  return [specList.map(({ chosen }) => chosen), products.map(({ name }) => name)]
}

it('offers the combinations with the chosen values, named after their other values', () => {
  const specList = [
    group('场次', ['日场', '夜场']),
    group('汤区', ['林间', '望松']),
    group('人群', ['成人', '儿童'], 'T'),
  ]
  const skuList = skus('日场,林间,成人', '日场,林间,儿童', '日场,望松,成人', '夜场,林间,成人', '夜场,林间,儿童票')
  expect(named({ specList, skuList }, true)).toEqual([
    ['日场', '林间'],
    ['成人', '儿童'],
  ])
  // Values match only as a whole, and a value that is no longer offered is replaced by the first.
  expect(named({ specList, skuList }, true, { 场次: '夜场', 汤区: '?' })).toEqual([
    ['夜场', '林间'],
    ['成人', '儿童票'],
  ])
  expect(named({ specList, skuList }, false)[1]).toHaveLength(5)

  const [adult, child] = specLines({ specList, skuList }, { hasCompanions: true }, nothing).products
  expect([adult!.joinSpecValue, child!.joinSpecValue]).toEqual(['', '成人'])
})

it('offers each value of a single group as a product, with an initial count of 0', () => {
  const prices = { specList: [group('时长', ['2小时', '全天'])], skuList: skus('2小时', '全天') }
  expect(named(prices, true)).toEqual([[], ['2小时', '全天']])
  const [first] = specLines(prices, { hasCompanions: true }, nothing).products
  expect([first!.number, whyNotFewer({ ...first!, purchaseLimit: 1, resrvNumMin: 1, number: 1 })]).toEqual([
    0,
    undefined,
  ])
})
