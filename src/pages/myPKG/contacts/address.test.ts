import { expect, it } from 'vitest'
import { findAddressFault } from './address'

const region = { province: '贵州省', city: '贵阳市', area: '观山湖区' }
const right = { ...region, receiver: '林疏桐', mobile: '13800001001', address: '林城东路18号' }

it.each([
  [{}, undefined],
  [{ receiver: '', mobile: '' }, '请输入姓名'],
  [{ mobile: '', area: '' }, '请输入手机号码'],
  [{ mobile: '12800001001' }, '手机号码格式不正确!'],
  [{ mobile: '1380000100' }, '手机号码格式不正确!'],
  [{ province: '', city: '', area: '' }, '请输入地址'],
  [{ province: '广东省', city: '东莞市', area: '' }, undefined], // has no districts
  [{ address: ' ' }, '请输入门牌号'],
])('checks an address with %j: %s', (facts, fault) => {
  expect(findAddressFault({ ...right, ...facts })).toBe(fault)
})
