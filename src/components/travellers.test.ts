import { expect, it } from 'vitest'
import { findFault } from './travellers'
import type { NewTraveller } from './travellers'

const right: NewTraveller = { name: '林疏桐', phone: '13800001001', cardType: 0, cardId: '529901198804123703' }
it.each<[Partial<NewTraveller>, string | undefined]>([
  [{}, undefined],
  [{ cardId: '' }, undefined],
  [{ name: ' ', phone: '12' }, '请先完善信息'],
  [{ phone: '12800001001' }, '手机格式不正确'],
  [{ cardId: '529901198804123704' }, '请输入有效的身份证号码'],
  [{ cardType: null, cardId: 'E51280937' }, '请输入有效的身份证号码'],
  [{ cardType: 1, cardId: 'E51280937' }, undefined],
  [{ cardType: 2, cardId: 'H1' }, '请输入有效的证件号码'],
])('a traveller with %j: %s', (facts, fault) => {
  expect(findFault({ ...right, ...facts })).toBe(fault)
})
