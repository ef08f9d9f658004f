import { expect, it } from 'vitest'
import type { ReservationForm } from '../api'
import { findFault } from './checks'

const ID = '11010519491231002X'
const form: ReservationForm = {
  name: '林疏桐',
  phone: '13800001001',
  certificateType: '身份证',
  certificateCode: ID,
  carryFlag: 0,
  carryLst: [],
}
const mei = { carryName: '小满', carryCertificateType: '护照', carryCertificateCode: 'E90210007' }

it.each<[string | undefined, Partial<ReservationForm>]>([
  [undefined, {}],
  [undefined, { name: ` ${'长'.repeat(20)} ` }],
  ['姓名长度过长', { name: '长'.repeat(21) }],
  ['请输入姓名', { name: '  ' }],
  ['手机号格式有误', { phone: '23800001001' }],
  ['手机号格式有误', { phone: '1380000100' }],
  [undefined, { certificateCode: ID.toLowerCase() }],
  [undefined, { certificateCode: '110105491231002' }],
  ['请输入正确的身份证号', { certificateCode: '11010519491331002X' }],
  ['请输入正确的身份证号', { certificateCode: `${ID}1` }],
  ['请输入正确的证件号', { certificateType: '护照' }],
  // Companions are checked only if `carryFlag` is set.
  [undefined, { carryLst: [{ ...mei, carryName: '' }] }],
  ['请输入同行人姓名', { carryFlag: 1, carryLst: [{ ...mei, carryName: '' }] }],
  ['请输入第2位同行人姓名', { carryFlag: 1, carryLst: [mei, { ...mei, carryName: ' ' }] }],
  ['第2位同行人的身份证号有误', { carryFlag: 1, carryLst: [mei, { ...mei, carryCertificateType: '身份证' }] }],
  ['同行人的证件号有误', { carryFlag: 1, carryLst: [{ ...mei, carryCertificateCode: ID }] }],
])('returns %s as the first fault', (fault, changes) => {
  expect(findFault({ ...form, ...changes })).toBe(fault)
})
