import { expect, it } from 'vitest'
import { dateLine, type VoucherOrder } from './voucher'

const validity = { validityStartTime: '2024-05-01 00:00:00', validityEndTime: '2024-06-30 23:59:59' }
it.each([
  ['1', { useStartTime: '2024-05-01 00:00:00' }, '预计游玩日期：2024年05月01日'],
  [
    '1',
    {
      useStartTime: '2024-05-01',
      orderProductAttribute: { periodStartTime: '19:00:00', periodEndTime: '19:40:00' },
    },
    '预计游玩日期：2024年05月01日 19:00:00至19:40:00',
  ],
  ['1', { orderProductAttribute: validity }, ''],
  ['3', { orderProductAttribute: validity }, '有效日期：2024年05月01日-2024年06月30日'],
  ['3', { orderProductAttribute: { ...validity, validityEndTime: null } }, ''],
  ['3', { useStartTime: '2024-05-01' }, ''],
  ['5', { useStartTime: '2024-05-01', orderProductAttribute: validity }, ''],
])('describes when an order of kind %s with %j can be used', (businessTypeId, facts, line) => {
  expect(dateLine({ businessTypeId, ...facts } as VoucherOrder)).toBe(line)
})
