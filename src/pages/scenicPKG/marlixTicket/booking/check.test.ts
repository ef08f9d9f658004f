import { expect, it } from 'vitest'
import type { TicketCommonDetail } from '../types'
import { findFault, saleNotice } from './check'
import type { OrderContact } from './check'
import type { OrderLine, TicketChoice } from './choice'
import { choice, line, onSale, slot } from './testing'

const today = '2024-05-01'
const at = (time: string) => Date.parse(`${today}T${time}+08:00`)
const contact: OrderContact = { name: '林疏桐', mobile: '13800001001', idCode: '01', idNo: '11010519491231002X' }

const hours = { todayBuyBeginTime: '08:00:00', todayBuyEndTime: '17:00:00' }
it.each<[string, string, Partial<TicketCommonDetail>, string | undefined]>([
  ['08:00:00', today, hours, '预订失败，销售时段为：08:00:00 至 17:00:00'],
  ['08:00:01', today, hours, undefined],
  ['17:30:00', today, hours, '预订失败，销售时段为：08:00:00 至 17:00:00'],
  ['17:30:00', '2024-05-02', hours, undefined],
  ['12:00:00', today, { endResrvDate: '2024-05-01 11:00:00' }, '预订失败，销售时段为：不限 至 2024-05-01 11:00:00'],
  ['12:00:00', today, { endResrvDate: today }, undefined],
  ['12:00:00', today, { beginResrvDate: '2024-05-01 13:00:00' }, '预订失败，销售时段为：2024-05-01 13:00:00 至 不限'],
  ['12:00:00', '2024-04-30', {}, '该日期不可购买'],
])('checks the time of sale at %s for %s with %o: %s', (time, date, common, fault) => {
  expect(findFault(onSale({ common }), choice({ date }), contact, at(time))).toBe(fault)
})

it.each<[string, string, Partial<TicketCommonDetail>, string | undefined]>([
  ['12:00:00', '2024-06-02', { beginResrvDate: '2024-06-01' }, '6月1日 00:00 起售'],
  ['12:00:00', '2024-05-02', { endResrvDate: '2024-05-01 11:00:00' }, '5月1日 11:00 已停售'],
  ['23:00:00', '2024-05-02', { endResrvDate: today }, undefined],
  ['07:00:00', today, hours, '5月1日 08:00 起售'],
  ['17:30:00', today, hours, '5月1日 17:00 已停售'],
  ['17:30:00', '2024-05-02', hours, undefined],
])('shows a notice at %s for %s with %o: %s', (time, date, common, notice) => {
  expect(saleNotice(onSale({ common }), date, at(time))).toBe(notice)
})

it.each<[Partial<OrderContact>, 'T' | 'F', string | undefined]>([
  [{ name: ' ' }, 'F', '请输入联系人姓名'],
  [{ mobile: '' }, 'F', '请输入联系人电话'],
  [{ mobile: '12800001001' }, 'F', '请输入联系人电话'],
  [{ mobile: '1380000100' }, 'F', '请输入联系人电话'],
  [{ idNo: '' }, 'F', undefined],
  [{}, 'T', undefined],
  [{ idNo: '110105194912310021' }, 'T', '请输入林疏桐正确的证件号'],
  [{ idNo: '110105491231002' }, 'T', '请输入林疏桐正确的证件号'],
  [{ idCode: '14', idNo: 'AB-X1234567' }, 'T', undefined],
  [{ idCode: '14', idNo: '1234567' }, 'T', '请输入林疏桐正确的证件号'],
  [{ idCode: '21', idNo: 'H123456' }, 'T', undefined],
  [{ idCode: '21', idNo: 'h123456' }, 'T', '请输入林疏桐正确的证件号'],
  [{ idCode: '16', idNo: '12345678' }, 'T', undefined],
])('checks a contact with %o, identity number required: %s', (facts, isNeedIdNo, fault) => {
  expect(findFault(onSale({ detail: { isNeedIdNo } }), choice(), { ...contact, ...facts }, at('12:00'))).toBe(fault)
})

const holder = { commonName: '林见山', commonMobile: '', commonIdNo: '' }
const sku = (name: string, facts: Partial<OrderLine>) => line({ key: name, name, skuGroup: `日场,${name}`, ...facts })
it.each<[string, Partial<TicketChoice>, string | undefined]>([
  ['no slot left', { slots: [slot({ saleAmount: 0 })] }, '请选择游玩时间'],
  ['nothing chosen', { products: [line({ number: 0 })] }, '请选择购买数量'],
  ['nothing in stock', { products: [line({ number: 0, saleNum: 0 })] }, '已售罄'],
  ['nothing on sale', { products: [line({ number: 0, isClosed: 'T' })] }, '该日期不可购买'],
  [
    'fewer tickets than the minimum',
    { products: [line({ purchaseLimit: 1, resrvNumMin: 2, least: 2 })] },
    '最少购买2张',
  ],
  [
    'only one of several specifications',
    { products: ['全天', '2小时'].map((name, number) => sku(name, { number, purchaseLimit: 1, resrvNumMin: 1 })) },
    undefined,
  ],
  ['more tickets than one order allows', { products: [line({ number: 4 }), line({ number: 2 })] }, '限购5张'],
  ['a ticket without a holder', { products: [line({ number: 2, contactList: [holder] })] }, '门票数和持票人数不一致'],
  [
    'holders of a ticket that was removed',
    { products: [line({ number: 0, contactList: [holder] }), line({ contactList: [holder] })] },
    undefined,
  ],
  [
    'a child alone',
    { products: [sku('儿童', { joinSpecValue: '成人,长者' }), sku('成人', { number: 0 })] },
    '儿童需要购买成人,长者票作为同行人',
  ],
  [
    'a child with its grandmother',
    { products: [sku('儿童', { joinSpecValue: '成人,长者' }), sku('长者', {})] },
    undefined,
  ],
])('finds the first fault of an order: %s', (name, facts, fault) => {
  const realName = /holder/.test(name)
  const ticket = onSale({ detail: { realName, isNeedIdNo: 'F' }, rules: { resrvNumMax: 5 } })
  expect(findFault(ticket, choice(facts), contact, at('12:00'))).toBe(fault)
})

it.each([
  ['T', '请输入林见山正确的证件号'],
  ['F', undefined],
] as const)('checks the documents of holders, identity number required: %s', (isNeedIdNo, fault) => {
  const ticket = onSale({ detail: { realName: true, isNeedIdNo } })
  expect(findFault(ticket, choice({ products: [line({ contactList: [holder] })] }), contact, at('12:00'))).toBe(fault)
})

it('refuses an order that is too small as a whole', () => {
  const ticket = onSale({ rules: { purchaseLimit: 1, resrvNumMin: 3 } })
  expect(findFault(ticket, choice(), contact, at('12:00'))).toBe('限购3张')
})
