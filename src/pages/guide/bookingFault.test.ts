import { expect, it } from 'vitest'
import { findFault } from './bookingFault'

const booking = {
  purchaserName: '林',
  purchaserPhone: '微信 lin',
  useTime: '2026-05-01',
  quantity: 1,
  remark: '',
}

it.each([
  [{}, undefined],
  [{ purchaserName: '', purchaserPhone: '' }, '请输入游客姓名'],
  [{ purchaserName: '林'.repeat(50) }, undefined],
  [{ purchaserName: '林'.repeat(51) }, '游客姓名最多输入50个字符'],
  [{ purchaserPhone: '1'.repeat(21) }, '游客联系方式最多输入20个字符'],
  [{ quantity: 0 }, '请输入出行人数'],
  [{ useTime: '' }, '请选择出行时间'],
])('checks a booking with %o', (change, fault) => {
  expect(findFault({ ...booking, ...change })).toBe(fault)
})
