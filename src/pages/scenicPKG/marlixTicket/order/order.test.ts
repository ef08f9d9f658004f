import { expect, it } from 'vitest'
import { destinationTime } from '@/utils/dates'
import {
  belongTogether,
  cancelWay,
  isWhole,
  refundableCount,
  refundableTickets,
  refundOf,
  refundSome,
  withReturned,
} from './refund'
import { cancelIfOver, hasCodes, orderAction, orderBand, summariesOf, voucherCards } from './texts'
import type { TicketCredential, TicketOrder, TicketOrderLine } from '../types'

const line = (more: Partial<TicketOrderLine> = {}): TicketOrderLine => ({
  productCode: 'A',
  goodsCode: 'GA',
  goodsName: '成人票',
  quantity: 1,
  price: 100,
  rsvSrcNo: 'R1',
  isOpenPoint: 'F',
  isRefundPart: 'T',
  startDate: '2025-05-01',
  endDate: '2025-05-01',
  ...more,
})
const order = (more: Partial<TicketOrder> = {}) =>
  ({ totalPrice: 500, paySta: '2', sta: 'R', occDate: '2025-05-01', ticketOrders: [line()], ...more }) as TicketOrder
const holder = (name: string, more: Partial<TicketCredential> = {}): TicketCredential => ({
  name,
  certificateNo: `id-${name}`,
  barcode: `b-${name}`,
  ticketInnerNo: `t-${name}`,
  id: name,
  ...more,
})

it.each<[Partial<TicketOrder>, string | undefined, string | undefined]>([
  [{ paySta: '0', sta: 'R' }, '待支付 剩余', 'pay'],
  [{ paySta: '7', sta: 'I' }, '核销中', 'refund'],
  [{ paySta: '4', sta: 'C' }, '退款中', undefined],
  [{ paySta: '5', sta: 'X' }, '已取消', undefined],
  [{ paySta: '2', sta: 'T' }, undefined, undefined],
  [{ sta: 'O', commentSta: '0' }, '待评价', 'review'],
  [{ sta: 'O', commentSta: '' }, undefined, 'review'],
  [{ sta: 'O', commentSta: '1' }, '已核销', undefined],
  [{ sta: 'O', commentSta: '0', ticketOrders: [line({ ticketGenre: 'LINE' })] }, '已核销', undefined],
  // Points cards can be refunded only as long as no point has been used.
  [{ ticketOrders: [line({ isOpenPoint: 'T' })] }, '待使用', 'refund'],
  [{ sta: 'I', ticketOrders: [line({ isOpenPoint: 'T' })] }, '核销中', undefined],
  [{ ticketOrders: [line({ isOpenPoint: undefined })] }, '待使用', undefined],
  // Sold through another channel, which handles refunds itself.
  [{ payConfigType: 'DOUYIN' }, '待使用', 'cancelReservation'],
  [{ payConfigType: 'DOUYIN', sta: 'W' }, '待确认', undefined],
])('shows %o as %s and offers %s', (more, band, action) => {
  expect([orderBand(order(more))?.text, orderAction(order(more))]).toEqual([band, action])
})

it('shows the codes of a paid order, even while a refund is pending or after it has failed', () => {
  const shown = (states: Partial<TicketOrder>[]) => states.filter((state) => hasCodes(order(state)))
  const paid = ['1', '2', '4', '6', '7'].map((paySta) => ({ paySta }))
  expect(shown(paid)).toEqual(paid)
  expect(shown([...['0', '3', '9', '-1'].map((paySta) => ({ paySta })), { sta: 'F' }, { sta: 'W' }])).toEqual([])
})

it('marks refunded orders as cancelled, and unpaid ones without time to pay, but none whose payment is unclear', () => {
  const states = ['0', '1', '2', '3', '4', '5', '6', '7', '9', '-1']
  const cancelled = (more: Partial<TicketOrder>, isBeingBooked = false) =>
    states.filter((paySta) => cancelIfOver(order({ paySta, ...more }), isBeingBooked).sta === 'X')
  expect(cancelled({})).toEqual(['0', '3', '5'])
  expect(cancelled({ leftTimeSeconds: 60 })).toEqual(['5'])
  expect(cancelled({ sta: 'O' })).toEqual([])
  expect(cancelled({}, true)).toEqual(['5'])
})

it('summarises each product once, and a product with specifications as one', () => {
  const lines = [
    line({ quantity: 2 }),
    line({ productCode: 'C', goodsName: '儿童票' }),
    line({ skuDesc: '日场', endDate: '2025-05-03', credentials: [holder('甲', { seatNumber: '3排2座' })] }),
  ]
  expect(summariesOf(order({ ticketOrders: lines }))).toEqual([
    { name: '成人票 日场', quantity: 3, dates: '2025.05.01-2025.05.03', time: undefined, seat: '3排2座' },
    { name: '儿童票', quantity: 1, dates: '2025.05.01', time: undefined, seat: undefined },
  ])
  lines.push(line({ skuMainGoodsName: '任选票', quantity: 3 }))
  expect(summariesOf(order({ ticketOrders: lines }))).toMatchObject([{ name: '任选票', quantity: 7 }])
  const odd = line({ startDate: {} as never, endDate: '2025-05-03' })
  expect(summariesOf(order({ ticketOrders: [odd] }))[0]!.dates).toBe('2025.05.03')
  const booked = [2, 1].map((quantity) => ({ ...line({ quantity }), occDate: '2025-05-01' }))
  expect(summariesOf(order({ ticketOrders: [], ticketOrdersList: booked }))).toEqual([{ name: '成人票', quantity: 3 }])
})

it('shows a card for each holder, else for each ticket, else for the whole line', () => {
  const cards = (more: Partial<TicketOrderLine>) =>
    voucherCards(line(more), 'assist').map(({ name, code, state }) => [name, code, state])
  const credentials = [holder('甲', { isUse: 'T', isCancel: 'T' }), holder('乙', { ticketInnerNo: '', isCancel: 'T' })]
  expect(cards({ credentials })).toEqual([
    ['甲', 't-甲', '已使用'],
    ['乙', 'assist', '已取消'],
  ])
  expect(cards({ credentials: [], detailList: [{ barcode: 'bar' }] })).toEqual([[undefined, 'bar', '待使用']])
  expect(cards({ quantity: 2, alreadyCheckNum: 2 })).toEqual([[undefined, 'assist', '已使用']])
  expect(cards({ quantity: 2, alreadyCheckNum: 1, ticketInnerNo: 'own' })).toEqual([[undefined, 'own', '待使用']])
  expect(cards({ quantity: 2, alreadyCheckNum: 1, returnNum: 1 })).toEqual([[undefined, 'assist', '已使用']])
  expect(cards({ quantity: 2, alreadyCheckNum: 0, returnNum: 2 })).toEqual([[undefined, 'assist', '已取消']])
})

const booked = (cancelCondition: string, cancelPrehour?: number) => ({
  ticketOrdersList: [{ ...line(), occDate: '2025-05-01', cancelCondition, cancelPrehour }],
})
it.each<[string, Partial<TicketOrder>, object, string]>([
  ['at any time', { cancelCondition: 'UL' }, { kind: 'ask', question: '是否需要取消订单并退款？' }, '12:00'],
  ['with a fee', { cancelCondition: 'CC_RULE' }, { kind: 'ask', question: '扣20%？' }, '12:00'],
  [
    'free of charge',
    { cancelCondition: 'UL', totalPrice: 0 },
    { kind: 'ask', question: '是否需要取消订单？' },
    '12:00',
  ],
  ['at any time if one of two rules allows it', { cancelCondition: 'UL', ...booked('NC') }, { kind: 'ask' }, '12:00'],
  ['never', booked('NC'), { kind: 'late', shownAs: 'toast' }, '12:00'],
  ['a day ahead, just in time', booked('DT', 24), { kind: 'ask' }, '00:00'],
  ['a day ahead, too late', booked('DT', 24), { kind: 'late', shownAs: 'dialog' }, '00:01'],
  ['unpaid', { ...booked('UL'), paySta: '0' }, { kind: 'never' }, '12:00'],
])('decides how an order can be cancelled: %s', (_, more, way, time) => {
  const options = {
    question: more.cancelCondition === 'CC_RULE' ? '扣20%？' : '',
    now: destinationTime(`2025-05-01 ${time}`),
  }
  expect(cancelWay(order(more), { ...options, inParts: false })).toMatchObject(way)
  const choosing = (way as { kind: string }).kind === 'ask' ? { kind: 'choose' } : way
  expect(cancelWay(order(more), { ...options, inParts: true })).toMatchObject(choosing)
})

it('refunds the chosen holders at the price of their own tickets', () => {
  const some = order({
    ticketOrders: [
      line({ price: 80.1, credentials: [holder('甲')] }),
      line({ price: 40.2, rsvSrcNo: '', credentials: [holder('乙')] }),
      line({ price: 1, returnNum: 1, credentials: [holder('丙', { isCancel: 'T' })] }),
    ],
  })
  const tickets = refundableTickets(some)
  expect([tickets.map(({ name }) => name), refundableCount(some)]).toEqual([['甲', '乙'], 2])
  const refund = refundOf(tickets, some)
  expect(refund).toEqual({
    count: 2,
    amount: 120.3,
    goods: '成人票×2',
    tickets: [
      { rsvSrcNo: 'R1', cancelNum: 1, barcodes: ['b-甲'], ticketGuestList: [{ idNo: 'id-甲', id: '甲' }] },
      { rsvSrcNo: 'id-乙', cancelNum: 1, barcodes: ['b-乙'], ticketGuestList: [{ idNo: 'id-乙', id: '乙' }] },
    ],
  })
  // One ticket was refunded before, so the order isn't cancelled as a whole. The amount excludes earlier refunds, and
  // what a coupon has paid.
  expect(isWhole(refund, some)).toBe(false)
  expect(refundOf(tickets, { ...some, totalPrice: 100 }).amount).toBe(99)
})

it('refunds exactly the chosen number of tickets without names, starting with the last line', () => {
  const codes = (...barcodes: string[]) => barcodes.map((barcode) => ({ barcode, rsvSrcNo: 'R1' }))
  const some = order({
    ticketOrders: [
      line({ quantity: 2, price: 30, skuDesc: '日场', detailList: codes('1', '2') }),
      line({ quantity: 3, price: 20, alreadyCheckNum: 1, rsvSrcNo: 'R2', orderCode: 'O2' }),
      line({ quantity: 1, price: 10, returnNum: 1, rsvSrcNo: 'R3', orderCode: 'O3' }),
    ],
  })
  const none = { ticketGuestList: [] }
  expect(refundSome(3, some)).toEqual({
    count: 3,
    amount: 70,
    goods: '成人票×2、日场×1',
    tickets: [
      { rsvSrcNo: 'R2', cancelNum: 2, barcodes: [], ...none },
      { rsvSrcNo: 'R1', cancelNum: 1, barcodes: ['2'], ...none },
    ],
  })
  expect(refundSome(1, { ...some, sourceChannel: 'ZYB' }).tickets).toEqual([
    { rsvSrcNo: 'O2', cancelNum: 1, barcodes: [], ...none },
  ])
  expect(refundSome(9, some).count).toBe(4)
  // A refund of all tickets is the full price, even if the rounded prices of the tickets add up to less.
  const thirds = order({ totalPrice: 295, ticketOrders: [line({ quantity: 3, price: 98.33 })] })
  expect([2, 3].map((count) => refundSome(count, thirds).amount)).toEqual([196.66, 295])
})

it('leaves the other tickets of a group valid if they share one code with a refunded one', () => {
  const detailList = [1, 2, 3].map(() => ({ barcode: 'all', rsvSrcNo: 'R1' }))
  const shared = order({ ticketOrders: [line({ quantity: 3, detailList })] })
  expect(refundableTickets(withReturned(shared, refundSome(1, shared)))).toHaveLength(2)
})

it('recognises tickets that can only be refunded together', () => {
  const credentials = [holder('甲'), holder('乙', { barcode: 'b-甲' }), holder('丙', { certificateNo: 'id-甲' })]
  const [one, sameCode, sameHolder] = refundableTickets(order({ ticketOrders: [line({ quantity: 3, credentials })] }))
  expect([sameCode, sameHolder].map((other) => belongTogether(one!, other!))).toEqual([true, false])
  expect([sameCode, sameHolder].map((other) => belongTogether(one!, other!, 'ZYB'))).toEqual([false, true])
})
