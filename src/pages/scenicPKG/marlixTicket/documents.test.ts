import { expect, it } from 'vitest'
import { contactOf, currentContact, knownContact, typeContact } from './booking/contact'
import { findHolderFault, isSameHolder, toHolder } from './documents'
import type { TicketHolder } from './types'

const lin: TicketHolder = { commonName: '林见山', commonMobile: '13900006202', commonIdNo: '52990220150708370X' }

it.each<[Partial<TicketHolder>, string | undefined]>([
  [{}, undefined],
  [{ commonName: ' ', commonMobile: '' }, '请输入姓名'],
  [{ commonMobile: '12900006202' }, '请输入正确的手机号码'],
  [{ commonIdNo: '529902150708370' }, undefined],
  [{ commonIdNo: '52990220150708370x' }, '请输入正确的身份证号'],
  [{ commonIdNo: '' }, '请输入正确的身份证号'],
  [{ idCode: '14', commonIdNo: 'E-12345678' }, undefined],
  [{ idCode: '14', commonIdNo: 'E123456' }, '请输入正确的证件号'],
  [{ idCode: '21', commonIdNo: 'H123456' }, undefined],
  [{ idCode: '16', commonIdNo: 'A123456789' }, undefined],
  [{ idCode: '16', commonIdNo: '1234567' }, '请输入正确的证件号'],
])('checks a holder with %o: %s', (facts, fault) => {
  expect(findHolderFault({ ...lin, ...facts })).toBe(fault)
})

it('recognises a traveller by the record, and a person who was typed in by all details', () => {
  const traveller = { ...lin, contactId: '1' }
  expect(isSameHolder(traveller, { ...lin, contactId: '1', commonName: '林小山' })).toBe(true)
  expect(isSameHolder(traveller, { ...lin, contactId: '2' })).toBe(false)
  expect(isSameHolder(traveller, lin)).toBe(true)
  expect(isSameHolder(traveller, { ...lin, commonMobile: '' })).toBe(false)
})

const member = { name: '云帆会员', mobile: '13800001001', idNo: 'M' }
const traveller = { contactId: 1, name: 'Claire', phone: '13600006204', cardType: 1 as const, cardId: 'E51280937' }
const last = { name: '周云起', mobile: '13500000000', idCode: '14' as const, idNo: 'P' }
it.each([
  ['those of the last order', { last, traveller }, ['周云起', '13500000000', '14', 'P']],
  ['the member’s if the last order lacks them', { last: { name: '周云起' } }, ['周云起', '13800001001', '01', 'M']],
  ['the first traveller’s', { traveller }, ['Claire', '13600006204', '14', 'E51280937']],
  ['the member’s except the name', {}, ['', '13800001001', '01', 'M']],
  ['no name if it is the platform’s placeholder', { last: { name: '微信用户' } }, ['', '13800001001', '01', 'M']],
])('fills in the contact’s details: %s', (_, known, details) => {
  const { name, mobile, idCode, idNo } = knownContact({ member, mayBeNameless: false, ...known })
  expect([name, mobile, idCode, idNo]).toEqual(details)
})

const picked = contactOf(toHolder(traveller))
it.each([
  ['the corrected name', picked, [{ ...traveller, name: 'Claire Moore' }], 'Claire Moore'],
  ['the name that was typed instead', typeContact(picked, { name: 'C. Moore' }), [traveller], 'C. Moore'],
  ['no contact if the traveller was deleted', picked, [], undefined],
  ['the earlier name until the travellers have loaded', picked, undefined, 'Claire'],
])('uses %s', (_, contact, travellers, name) => {
  expect(currentContact(contact, travellers)?.name).toBe(name)
})
