import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it } from 'vitest'
import type { PlatformOrder } from '@/components/shop/orders'
import { destinationDate, destinationMoment, serverNow } from '@/utils/dates'
import { notePayment } from '@/utils/orders/payment'
import { codeNote, peopleOf, productFacts, shortFact } from './orderFacts'
import { actionsOf, barActionsOf, canHaveInvoice } from './orderRules'

const DAY_MS = 86_400_000
const today = destinationDate()
const yesterday = destinationDate(serverNow() - DAY_MS)

const order = (more: Partial<PlatformOrder>): PlatformOrder => ({
  orderId: 'O1',
  parentId: 'P1',
  productId: '1',
  status: 11,
  businessTypeId: '1',
  orderTime: '',
  quantity: 1,
  currentPrice: 10_000,
  paidPrice: 10_000,
  returnSet: 1,
  ticketCode: [],
  orderPersonList: [],
  ...more,
})
const until = (returnableEndTime?: string) => ({ orderProductAttribute: { returnableEndTime } })

beforeEach(() => {
  setActivePinia(createPinia())
  notePayment('ZF1')
})

it.each<[string, Partial<PlatformOrder>, string, string]>([
  // The last two columns are the actions on the card, and on the order's own page.
  ['unpaid', { status: 1 }, 'cancel pay', 'cancel pay'],
  ['unpaid, with status 4', { status: 4, businessTypeId: '5' }, 'cancel pay', 'cancel pay'],
  ['just paid, but still shown as unpaid', { status: 1, orderParent: { id: '1', payParentNo: 'ZF1' } }, '', ''],
  ['cancelled', { status: 2 }, '', ''],
  ['a ticket', until(), 'refund use', 'refund'],
  ['a ticket on the last day for refunds', until(`${today} 00:00:00`), 'refund use', 'refund'],
  ['a ticket after the last day for refunds', until(yesterday), 'use', ''],
  ['a ticket that can’t be refunded', { returnSet: 0 }, 'use', ''],
  ['a ticket whose payment status rules out a refund', { payStatus: 32 }, 'use', ''],
  ['an expired ticket', { status: 21, returnSet: 2 }, 'refund', 'refund'],
  ['a ticket whose refund was requested', { status: 6 }, 'withdraw', 'withdraw'],
  ['a voucher', { businessTypeId: '3', status: 19 }, 'refund use', 'refund'],
  ['a study tour', { businessTypeId: '8', status: 19 }, '', 'refund'],
  ['a room', { businessTypeId: '4', status: 14 }, 'refund', 'refund'],
  [
    'a parcel',
    { businessTypeId: '5', status: 17, logisticsNum: 'SF1' },
    'track refund receive',
    'track refund receive',
  ],
  ['a used ticket', { status: 12, commentFlag: 1 }, 'review', ''],
])('offers the actions that the status allows for an order: %s', (_, more, onCard, onPage) => {
  expect([actionsOf(order(more)).join(' '), barActionsOf(order(more)).join(' ')]).toEqual([onCard, onPage])
})

it.each([
  [12, 0, 100, true],
  [12, 0, 200, false],
  [12, 1, 1, false],
  [11, 0, 1, false],
] as const)('allows an invoice (status %i, invoiced %i, %i days later): %s', (status, isInvoicing, daysAgo, can) => {
  const completeTime = destinationMoment(serverNow() - daysAgo * DAY_MS)
  expect(canHaveInvoice(order({ status, isInvoicing, completeTime }))).toBe(can)
})

it.each<[string, Partial<PlatformOrder>, string]>([
  [
    'two rooms for three nights',
    {
      businessTypeId: '4',
      quantity: 2,
      hotelSpecification: 3,
      currentPrice: 60_000,
      paidPrice: 55_000,
      discountPrice: 5000,
      useStartTime: '2026-12-30 00:00:00',
      useEndTime: '2027-01-02',
    },
    '商品单价:¥100 入住日期:12月30日 离店日期:01月02日 共2间3晚 优惠金额:-¥50.00 实付款:¥550.00',
  ],
  [
    'goods with a specification',
    { businessTypeId: '5', quantity: 3, skuName: '大号/靛蓝', discountPrice: 0 },
    '商品规格:大号;靛蓝 商品数量:x3 商品单价:¥33.33 订单金额:¥100.00',
  ],
  [
    'a ticket with a time slot',
    {
      discountPrice: 1,
      paidPrice: 9999,
      useStartTime: '2026-12-30',
      orderProductAttribute: { periodStartTime: '19:30:00', periodEndTime: '20:10:00' },
    },
    '商品数量:x1 商品单价:¥100.00 优惠金额:-¥0.01 实付金额:¥99.99 游玩日期:2026-12-30 游玩时段:19:30-20:10',
  ],
  [
    'a voucher for a single day',
    {
      businessTypeId: '3',
      orderProductAttribute: { validityStartTime: today, validityEndTime: today, returnableEndTime: yesterday },
    },
    `商品数量:x1 商品单价:¥100.00 订单金额:¥100.00 有效期:${today} 截止退款:${yesterday}`,
  ],
  ['a record without a quantity', { businessTypeId: '3', quantity: null as never }, '订单金额:¥100.00'],
  ['an unknown kind', { businessTypeId: '2' as '1' }, ''],
])('describes what was bought: %s', (_, more, text) => {
  const said = productFacts(order(more)).filter(({ value }) => value)
  expect(said.map(({ name, value }) => name + value).join(' ')).toBe(text)
})

it.each<[string, Partial<PlatformOrder>, string]>([
  ['a stay', { businessTypeId: '4', quantity: 2, hotelSpecification: 3 }, '规格: 2间 3晚'],
  ['a stay without a number of rooms', { businessTypeId: '4', quantity: null as never }, '规格: 1晚'],
  ['a ticket', { useStartTime: '2026-12-30 00:00:00' }, '游玩日期：2026-12-30'],
  ['a ticket for any day', {}, ''],
])('describes %s in the list', (_, more, text) => {
  expect(shortFact(order(more))).toBe(text)
})

it('lists the buyer and the visitors, and says what they can show at the store', () => {
  const ticket = order({
    realName: true,
    purchaserName: '林疏桐',
    purchaserPhone: '13800001001',
    orderPersonList: [{ name: '林见山' }],
    ticketCode: [{ code: '1', assistCode: '2' }],
  })
  expect(codeNote(ticket)).toBe('凭身份证、二维码或券码到商家进行消费')
  expect(codeNote({ ...ticket, businessTypeId: '3', ticketCode: [{ code: '1' }] })).toBe('凭二维码到商家进行消费')
  expect(codeNote({ ...ticket, status: 9 })).toBe('订单已退款，核销码已失效')
  expect(codeNote({ ...ticket, status: 21 })).toBe('门票已过期，核销码已失效')
  expect(peopleOf(ticket).flatMap(({ title, facts }) => [title, ...facts.map(({ value }) => value)])).toEqual([
    '预订人信息',
    '林疏桐',
    '138****1001',
    '游客信息',
    '林见山',
  ])
  expect(peopleOf({ ...ticket, businessTypeId: '8' })).toHaveLength(1)
})
