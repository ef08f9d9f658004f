import { expect, it } from 'vitest'
import { findEntry, mostOf, selectionOf, tiersOf } from './choice'
import { asGoods, type GoodsOnSale } from './goodsOnSale'
import type { GroupEntry, StockEntry } from './records'

const entry = (helpCode: string, skuId: string): StockEntry => ({
  helpCode,
  skuId,
  stock: 3,
  price: 30,
  credit: 5,
  goodsId: 'G1',
  originalPrice: 40,
})
const record = { stock: [entry('1;21', 'a'), entry('12;21', 'b'), entry('1_22', 'c')] }

it.each([
  [['1', '21'], 'a'],
  [['12', '21'], 'b'],
  [['1', '22'], 'c'],
  // Combinations that don't exist, and incomplete choices.
  [['2', '21'], undefined],
  [['1', undefined], undefined],
  [[], undefined],
])('finds the stock of the values %j', (values, skuId) => {
  expect(findEntry(record, values)?.skuId).toBe(skuId)
})

const goods: GoodsOnSale = { id: 'G1', name: '', logo: 'logo', price: 20, credit: 0, stock: 9, proposedPrice: 25 }
const campaign = { id: 'C1', groupPrice: 18, groupStock: 7 }

it('uses the usual price and stock for goods without specifications, or those of the group', () => {
  expect(selectionOf({ goods })).toMatchObject({ goodsId: 'G1', price: 20, stock: 9 })
  expect(selectionOf({ goods, group: { goods: campaign } })).toMatchObject({
    price: 18,
    stock: 7,
    productType: 'group',
    groupGoodsId: 'C1',
  })
})

it.each([
  [null, null, ''],
  [null, 0, ''],
  [null, 500, 0],
  [0, null, 0],
])('sells a specification with the price %j and %j points for %j', (price, credit, cost) => {
  expect(selectionOf({ goods, entry: { ...record.stock[0]!, price, credit } }).price).toBe(cost)
  expect(selectionOf({ goods: { ...goods, price, credit } }).price).toBe(cost)
})

it('sells a specification in a flash sale at the sale’s price and from its stock', () => {
  const flash = { id: 'F1', goodsId: 'G1', timesId: 'T1', startTime: '', endTime: '', price: 12, number: 2 }
  const selection = selectionOf({ goods: { ...goods, price: 12, stock: 2, flash }, entry: record.stock[0] })
  expect(selection).toMatchObject({
    skuId: 'a',
    price: 12,
    stock: 2,
    productType: 'flash',
    flashId: 'F1',
    timesId: 'T1',
  })
})

it.each([
  [1, '', 18],
  [1, 0, 0],
  [2, 15, 15],
  // Goods without a price can't be ordered.
  [2, '', ''],
  [1, -1, 18],
])('finds the price for type %i and a tier at "%s": "%s"', (priceType, groupPrice, price) => {
  const tier = { groupNumber: 3, groupPrice }
  const chosen = { goods, group: { goods: campaign }, tier, prices: { priceType, list: [tier] } }
  expect(selectionOf(chosen)).toMatchObject({ price, groupNumber: 3 })
})

it('sells to a visitor who joins a group only at the price for its size', () => {
  const list = [3, 5].map((groupNumber) => ({ groupNumber, groupPrice: 50 - groupNumber }))
  const joins = { leaderOrderNo: 'L1', leaderOpenid: 'o1', groupNumber: '5' } as GroupEntry
  expect(tiersOf({ priceType: 2, list }, { goods: campaign })).toEqual(list)
  expect(tiersOf({ priceType: 2, list }, { goods: campaign, joins })).toEqual([list[1]])
  const selection = selectionOf({ goods, group: { goods: campaign, joins }, tier: list[1], prices: { list } })
  expect(selection).toMatchObject({ price: 45, leaderOrderNo: 'L1', groupLeaderOpenid: 'o1' })
})

it.each([
  [undefined, '8', 8],
  [2, 8, 2],
  [20, 8, 8],
  [0, 8, 8],
  [2, null, 0],
])('limits the quantity, with a limit of %s and %s left, to %i', (buyLimit, stock, most) => {
  expect(mostOf({ ...goods, buyLimit }, stock)).toBe(most)
})

it('limits blind boxes to those that this visitor may still buy', () => {
  const box = { activityGoodsId: 1, activityPrice: 49, activityStock: 8, activityStartTime: '', activityEndTime: '' }
  expect(mostOf(asGoods({ ...goods, ...box, limitNumber: 2, canBuyNumber: 1 }), 8)).toBe(1)
})
