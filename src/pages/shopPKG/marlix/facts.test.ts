import { expect, it } from 'vitest'
import { phaseOf, timeText } from './clock'
import { costText, deliveriesOf, saleText, validityText } from './facts'
import { slotState, soldShare, startText } from './flash/slot'
import { maskReceiver } from './maskReceiver'
import type { ShopGoods } from './records'

const goods = { id: 1, name: '', price: 1 } satisfies ShopGoods

it.each([
  [{ vrDateType: 'byDate', vrStartDate: '2025-06-01', vrEndDate: '' }, ''],
  [{ vrDateType: 'byDate', vrStartDate: '2025-06-01', vrEndDate: '2099-12-31 23:59:59' }, '长期有效'],
  [{ vrDateType: 'byDate', vrStartDate: '2025-06-01', vrEndDate: '2025-06-30' }, '2025.06.01-2025.06.30'],
  [{ vrDateType: '2', vrBeginDay: 3, vrEndDate: '2025-06-30' }, '购买后第3天生效，有效期至2025.06.30'],
  [{ vrDateType: '2', vrBeginDay: '0', vrEndDate: '2025-06-30' }, '有效期至2025.06.30'],
  [{ vrBeginDay: '', vrValidDays: 30 }, '购买后30天内有效'],
  [{ vrBeginDay: 2, vrValidDays: 30 }, '购买后第2天生效，有效期30天'],
  [{}, ''],
])('describes how long %j is valid: %s', (facts, text) => expect(validityText({ ...goods, ...facts })).toBe(text))

it('describes what goods cost, how they are handed over and when they are sold', () => {
  expect(costText({ price: 0, credit: 200 })).toBe('200积分')
  expect(costText({ price: 9.9, credit: '100' })).toBe('¥9.9+100积分')
  expect(costText({ price: 0, credit: 0 })).toBe('¥0')
  expect(deliveriesOf({ ...goods, deliveryLimit: '2,1' }).map(({ name }) => name)).toEqual(['物流配送', '自提'])
  expect(deliveriesOf({ ...goods, deliveryLimit: null })).toEqual([])
  const shopGoodsConfig = { preStartTime: '2025-05-01 00:00:00', preEndTime: '2025-05-03 23:59:59' }
  expect(saleText({ ...goods, shopGoodsConfig })).toBe('2025.05.01-2025.05.03')
})

it.each([
  ['林', '林'],
  ['田禾', '田*'],
  ['欧阳见山', '欧**山'],
  [null, '匿名'],
])('hides the name %s as %s', (name, hidden) => expect(maskReceiver(name)).toBe(hidden))

it('counts down in the destination’s time zone', () => {
  const start = Date.UTC(2025, 4, 1, 2)
  const [begins, ends] = ['2025-05-01 10:00:00', '2025-05-01 12:00:00']
  const before = phaseOf(begins, ends, start - (26 * 3600 + 3 * 60 + 4) * 1000)
  expect(timeText(before.left)).toBe('1天02:03:04')
  expect(phaseOf(begins, ends, start)).toEqual({ phase: 'running', left: 7_200_000 })
  expect(phaseOf(begins, ends, start + 7_200_000).phase).toBe('over')
})

it('lets the vendor decide when a slot begins', () => {
  const slot = { id: 1, startTimeLong: '1000', endTimeLong: '9000' }
  expect(slotState({ ...slot, status: '2' }, 400)).toEqual({ phase: 'before', left: 600, late: -600 })
  expect(slotState({ ...slot, status: '2' }, 1200)).toEqual({ phase: 'before', left: 0, late: 200 })
  expect(slotState({ ...slot, status: 1 }, 1200)).toMatchObject({ phase: 'running', left: 7800 })
  expect(slotState({ ...slot, status: 1 }, 9100)).toMatchObject({ phase: 'over', late: 100 })
})

it('describes what share of the goods is sold, and when goods go on sale', () => {
  const one = { id: 1, goodsName: '', price: 1 }
  expect(soldShare({ ...one, purchased: 30, number: 10 })).toBe('75%')
  expect(soldShare({ ...one, purchased: 0, number: 0 })).toBe('100%')
  const tomorrow = { ...one, startTimeLong: `${Date.UTC(2025, 4, 2, 2)}`, startTimeNew: '10:00' }
  expect(startText(tomorrow, Date.UTC(2025, 4, 1, 15, 59))).toBe('明天10:00')
  expect(startText(tomorrow, Date.UTC(2025, 4, 1, 16))).toBe('10:00')
})
