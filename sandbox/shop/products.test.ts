// @vitest-environment node
import { beforeEach, expect, it } from 'vitest'
import { resetState } from '../server/state'
import { day, products } from '../world'
import { amountOf, changeOffer, giveBack, productOf, sell, slotsOf, usableDates, type Purchase } from './products'

// Selling and `changeOffer` alter state that outlives a test, so each test has to start afresh.
beforeEach(resetState)

const at = (later: number) => `${day(later)} 00:00:00`
const buy = (productId: string, facts: Partial<Purchase> = {}): Purchase => ({ productId, quantity: 1, ...facts })
const leftOf = (productId: string, skuId: string) =>
  productOf(productId).skuList.find((sku) => sku.skuId === skuId)!.surplusNum

it('has products of every kind, and dates for those that are sold by date', () => {
  const kinds = new Set(products.map(({ businessTypeId }) => businessTypeId))
  expect([...kinds].sort()).toEqual(['1', '3', '4', '5', '8'])
  for (const { id, businessTypeId } of products) {
    // Kinds 1 and 4 are always sold by date, the others only if `needUseDate` is set, as it is by
    // default for kind 8. The id is passed to `expect` to show which product failed.
    const dated = ['1', '4'].includes(businessTypeId) || productOf(id).needUseDate
    if (dated) expect(usableDates(id).length, id).toBeGreaterThan(40)
  }
})

// Each purchase is meant to break one rule. `buy` orders one piece by default, which is too few
// for 3003. SKU 2 of 3006 is the second colour, whose stock is 0, and equal dates for 3013 leave
// no night to stay.
it.each<[string, Purchase]>([
  ['商品已下架', buy('3018')],
  ['商品暂未开售', buy('3019')],
  ['商品已停止销售', buy('3020')],
  ['不在售票时间内', buy('3016', { useStartTime: at(1) })],
  ['2份起购', buy('3003')],
  ['每单限购6份', buy('3003', { quantity: 7 })],
  ['请选择商品规格', buy('3001')],
  ['库存不足', buy('3006', { skuId: '2' })],
  ['库存不足', buy('3017')],
  ['请选择入离日期', buy('3013', { useStartTime: at(1), useEndTime: at(1) })],
  ['所选日期库存不足', buy('3013', { quantity: 9, useStartTime: at(1), useEndTime: at(2) })],
  ['请选择场次', buy('3010', { useStartTime: at(1) })],
  ['该场次余票不足', buy('3010', { useStartTime: at(1), periodId: '3010-2' })],
])('refuses a purchase with the message %s', (reason, purchase) => {
  expect(() => sell([purchase])).toThrow(reason)
})

it('sells all of an order or nothing, and returns what was cancelled to the stock', () => {
  const giftBox = buy('3001', { skuId: '2', quantity: 2 })
  // Each line alone would fit the stock of 3, but together they need 4. The stock must still be 3
  // afterwards, so nothing may be taken before all lines are checked.
  expect(() => sell([giftBox, giftBox])).toThrow('库存不足')
  expect(leftOf('3001', '2')).toBe(3)
  sell([giftBox])
  expect([leftOf('3001', '2'), productOf('3001').purchasedNumber]).toEqual([1, 3423])
  giveBack([giftBox])
  expect(leftOf('3001', '2')).toBe(3)
})

it('counts the places of each time slot on each day', () => {
  const boat = buy('3010', { quantity: 4, useStartTime: at(1), periodId: '3010-1' })
  // Reads the first slot on two days, so the test also notices if a sale on one day takes places
  // from the other.
  const places = () => [1, 2].map((later) => slotsOf('3010', day(later))[0]!.surplusNum)
  const [tomorrow, after] = places()
  sell([boat])
  expect(places()).toEqual([tomorrow! - 4, after])
})

it('adds up the nights of a stay, each at its own price', () => {
  // The day of departure isn't a night: arrival on day 0 and departure on day 3 make the nights 0,
  // 1 and 2.
  const nights = usableDates('3013').filter(({ canUseDate }) => canUseDate >= day(0) && canUseDate < day(3))
  expect(nights).toHaveLength(3)
  const sum = nights.reduce((total, { currentPrice }) => total + currentPrice, 0)
  expect(amountOf(buy('3013', { quantity: 2, useStartTime: at(0), useEndTime: at(3) }))).toBe(2 * sum)
  // The amount follows the offer as it is now: three pieces at the new price of 100 make 300.
  changeOffer('3005', { currentPrice: 100 })
  expect(amountOf(buy('3005', { quantity: 3 }))).toBe(300)
})
