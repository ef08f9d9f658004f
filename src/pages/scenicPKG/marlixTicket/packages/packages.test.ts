import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it } from 'vitest'
import { findPackFault, findSeats, tourDays } from './choice'
import type { PackChoice, PackPeople } from './choice'
import {
  canRefund,
  codeName,
  isToPay,
  orderStateText,
  payStateText,
  priceText,
  stayFacts,
  supplementFee,
} from './order/texts'
import { packOrders } from './placing'
import { readPackLink } from './product'
import { writePackOrder } from './request'
import { area, packOnSale, ticket } from './testing'
import type { PackInfo, PackOrder } from './types'

beforeEach(() => {
  localStorage.clear()
  setActivePinia(createPinia())
})

/* ---------- what is sold ---------- */

it.each<[PackInfo['ratePlan'], boolean]>([
  [{ ticket: 'ALL', tickets: 'TK20' }, true],
  [{ ticket: 'NONE', tickets: 'TK20' }, false],
  [{ ticket: '', tickets: 'TK20' }, false],
  [{ ticket: 'ALL', tickets: '' }, false],
  // Missing terms rule nothing out.
  [{}, true],
  [null, true],
])('reads from the terms %j whether a package takes coupons: %s', (ratePlan, takes) =>
  expect(packOnSale({ ratePlan }).takesCoupons).toBe(takes),
)

it('asks for a holder for each ticket if one of them needs a name', () => {
  const tickets = [ticket({ goodsNum: 2, ticketType: null }), ticket({ realNameFlag: 'T' })]
  expect(packOnSale({ ticketInfoList: tickets })).toMatchObject({ realName: true, ticketsEach: 2 })
  expect(packOnSale({ ticketInfoList: [ticket({ goodsNum: 2 })] })).toMatchObject({ realName: false, ticketsEach: 1 })
})

it('lets the tickets of a stay be used on all its days, and those without a stay only on their own day', () => {
  expect(tourDays(packOnSale(), '2024-02-28')).toEqual(['2024-02-28', '2024-02-29', '2024-03-01'])
  expect(tourDays(packOnSale({ hotelInfo: null }), '2024-02-28')).toEqual(['2024-02-28'])
})

it('takes the first area with enough seats for everybody', () => {
  const areas = [area('A', 3), area('B', 4), area('C', 9)]
  expect([3, 4, 10].map((seats) => findSeats(areas, seats)?.subAreaCode)).toEqual(['A', 'B', undefined])
})

it.each([
  [
    { productCode: 'P1', unit: '2', otaChannel: 'ota', shopOrderNo: 'S1' },
    { unit: 2, channel: 'WECHAT', shopOrderNo: '' },
  ],
  [
    { productCode: 'P1', unit: '2', otaChannel: 'ota', shopOrderNo: 'S1', orderType: 'reservation' },
    { unit: 2, channel: 'OTA', shopOrderNo: 'S1', reserved: true },
  ],
  [
    { q: encodeURIComponent('https://x.cn/?productCode=P2'), productCode: 'P1' },
    { productCode: 'P2', unit: 1 },
  ],
])('reads the link %j', (query, expected) =>
  expect(readPackLink(query as Record<string, string>)).toMatchObject(expected),
)

/* ---------- what is ordered ---------- */

const holder = { commonName: '苏晚晴', commonMobile: '13800001002', commonIdNo: '110101199003077571' }
const contact = { name: '林疏桐', mobile: '13800001001', idCode: '01', idNo: '11010519491231002X' } as const
const slot = { code: 'T1', name: '上午场' } as PackChoice['slot']
const choice: PackChoice = {
  date: '2024-05-01',
  departure: '2024-05-03',
  ticketDay: '2024-05-02',
  slots: [slot!],
  slot,
  realPrice: 100,
}

it.each<[string | undefined, Partial<PackPeople>, Partial<PackChoice>]>([
  [undefined, {}, {}],
  ['最少购买2张', { number: 1, holders: [] }, {}],
  ['限购5张', { number: 6 }, {}],
  ['请输入联系人姓名', { contact: { ...contact, name: ' ' } }, {}],
  ['请输入联系人电话', { contact: { ...contact, mobile: '12800001001' } }, {}],
  ['请输入林疏桐正确的证件号', { contact: { ...contact, idNo: '110101900307757' } }, {}],
  ['请输入林疏桐正确的证件号', { contact: { ...contact, idCode: '14', idNo: '1234567' } }, {}],
  [undefined, { contact: { ...contact, idCode: '14', idNo: 'AB-X1234567' } }, {}],
  ['门票数和持票人数不一致', { number: 3 }, {}],
  ['请输入小宝正确的证件号', { holders: [holder, { ...holder, commonName: '小宝', commonIdNo: '' }] }, {}],
  ['请选择游玩时间', {}, { slot: undefined }],
])('says what is missing: %s', (fault, people, chosen) => {
  const product = { ...packOnSale({ ticketInfoList: [ticket({ realNameFlag: 'T' })] }), least: 2, most: 5 }
  const all = { number: 2, contact, holders: [holder, holder], ...people }
  expect(findPackFault(product, { ...choice, ...chosen }, all)).toBe(fault)
})

it('orders the number that was paid in the shop, for the days and the slot that were checked', () => {
  const product = packOnSale({}, { reserved: true, shopOrderNo: 'S1', unit: 2 })
  const { check, order } = writePackOrder({ product, choice, number: 2, contact, holders: [] }, {})
  const { bookOrderInfoRQ: booking, ...outer } = order
  const stay = {
    rmNum: 2,
    fromDate: '2024-05-01',
    toDate: '2024-05-03',
    ticketUseDay: '2024-05-02',
    arr: '2024-05-01 18:00:00',
    dep: '2024-05-03 12:00:00',
  }
  const place = { timeFrameCode: 'T1', timeFrameDesc: '上午场', subAreaCode: '' }
  expect(check).toMatchObject({ ...stay, ...place })
  expect(booking).toMatchObject({ ...stay, couponDetailCodes: '', memberLevel: '', ticketOwner: [] })
  expect(outer).toMatchObject({ ...place, shopOrderNo: 'S1' })
})

const order = (resrvBase: object = {}, more: object = {}): PackOrder => ({
  qrCodeShowType: 'HX',
  order: { paySta: '2', sta: 'R', payRate: 100, ...resrvBase, ...more },
  resrvBase: { mxRsvNo: 'MP1', paySta: '2', sta: 'R', rateSum: 100, ...resrvBase },
})

it.each<[boolean, Partial<PackOrder>, string?]>([
  [true, { resrvBasePms: { arrStr: '2024-05-01 18:00:00' }, rsvTicketList: [{ startDate: '2024-05-02' }] }],
  [true, { rsvTicketList: [{ startDate: '2024-05-02 00:00:00' }] }, '三日慢游'],
  [false, { resrvBasePms: { arrStr: '2024-05-02 18:00:00' }, rsvTicketList: [{ startDate: '2024-05-02' }] }],
  [false, { rsvTicketList: [{ startDate: '2024-05-01' }] }],
  // Another package for the same days.
  [false, { rsvTicketList: [{ startDate: '2024-05-02' }] }, '两日茶旅'],
])('recognises an order whose response was lost: %s for %j', (same, facts, productDesc) => {
  const product = packOnSale()
  const sent = packOrders.factsOf(writePackOrder({ product, choice, number: 1, contact, holders: [] }, {}))
  const found = { ...order({ productDesc: productDesc ?? product.base.descript }), ...facts }
  expect(packOrders.isSame({ orderNo: 'MP1', order: found }, sent)).toBe(same)
})

/* ---------- an order ---------- */

it.each<[object, { state: string; paid: string; code?: string; pay?: true; back?: true }]>([
  [{}, { state: '待使用', paid: '已支付', code: '核销二维码', back: true }],
  [{ paySta: '0' }, { state: '待付款', paid: '未支付', pay: true }],
  [{ paySta: 1 }, { state: '待付款', paid: '未支付' }],
  [
    { paySta: '5', sta: 'X' },
    { state: '已退款', paid: '已退款' },
  ],
  [
    { sta: 'X', paySta: '0' },
    { state: '已取消', paid: '未支付' },
  ],
  [{ sta: 'F' }, { state: '下单失败', paid: '已支付' }],
  [{ sta: 'S' }, { state: '应到未到', paid: '已支付', code: '核销二维码' }],
  // A package that costs nothing counts as paid until it is cancelled.
  [
    { paySta: '0', rateSum: 0 },
    { state: '待使用', paid: '已支付', code: '核销二维码', back: true },
  ],
  [
    { paySta: '0', rateSum: 0, sta: 'X' },
    { state: '已取消', paid: '未支付' },
  ],
  // So does a package whose whole price was paid in the vendor's shop, until it is refunded.
  [
    { paySta: '0', shopCodeValue: 100 },
    { state: '待使用', paid: '已支付', code: '核销二维码', back: true },
  ],
  [
    { paySta: '0', shopCodeValue: 80 },
    { state: '待付款', paid: '未支付', pay: true },
  ],
  [
    { paySta: '5', shopCodeValue: 100 },
    { state: '已退款', paid: '已退款' },
  ],
])('shows an order with %j as %j', (facts, { state, paid, code, pay = false, back = false }) => {
  const pack = order(facts)
  expect([orderStateText(pack), payStateText(pack), codeName(pack)]).toEqual([state, paid, code])
  expect([isToPay(pack), canRefund(pack)]).toEqual([pay, back])
})

it('shows no code if there is none, or if one of the two records says that the order is cancelled', () => {
  expect(codeName({ ...order(), qrCodeShowType: null })).toBeUndefined()
  expect(codeName({ ...order(), qrCodeShowType: 'QPM' })).toBe('取票二维码')
  expect(codeName(order({ sta: 'X' }, { sta: 'R' }))).toBeUndefined()
})

it.each([
  [100, 120, 0, '￥100'],
  [120, 100, 20, '￥100(补差20)'],
  ['100.3', '100.1', 0.2, '￥100(补差0.2)'],
  [120, undefined, 0, '￥100'],
])('calculates the supplement for %s with a code worth %s: %s', (payRate, shopCodeValue, more, text) => {
  const pack = order({}, { payRate, shopCodeValue })
  expect([supplementFee(pack), priceText(pack)]).toEqual([more, text])
})

it.each([
  ['2024-05-02 12:00:00', '18:00后入住，次日12:00前退房'],
  ['2024-05-03 12:00:00', '18:00后入住，2024-05-03 12:00前退房'],
])('describes a stay from the first of May to %s: %s', (depStr, rule) => {
  const resrvBasePms = { hotelInfo: { hotelDesc: '江畔酒店' }, arrStr: '2024-05-01 18:00:00', depStr }
  expect(stayFacts({ resrvBasePms } as PackOrder)).toContainEqual({ name: '入住规则', value: rule })
})
