import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { GrabbedCoupon } from '../activities'
import { kinds, subTabs, untilNothingNew } from './wallet'

// Eight in the morning at the destination.
beforeEach(() => void vi.useFakeTimers({ now: Date.UTC(2026, 4, 1, 0, 0, 0) }))
afterEach(() => void vi.useRealTimers())

const coupon = (facts: Partial<GrabbedCoupon>): GrabbedCoupon => ({
  status: 0,
  couponName: '消费券',
  spent: 10000,
  price: 2000,
  useStartTime: '2026-05-01 08:00:00',
  useEndTime: '2026-05-07 23:59:59',
  ...facts,
})

it.each([
  [0, {}, { button: '去使用', note: '有效期至2026-05-07 23:59' }],
  [0, { useStartTime: '2026-05-01 08:00:01' }, { button: '未开始', note: '2026-05-01 08:00:01后可使用' }],
  [0, { status: 3 }, { button: '已抢到', note: '正在发券中，请稍候' }],
  [0, { useEndTime: '2026-05-01 07:59:59' }, { stamp: 'guoqi' }],
  [1, {}, { stamp: 'guoqi' }],
  [1, { status: 2 }, { stamp: 'guoqi' }],
  [1, { status: 4 }, { stamp: 'zuofei', note: '不符合发券规则，券已作废' }],
  [1, { status: 6 }, { stamp: 'zuofei', note: '券已作废，详情请咨询客服' }],
  [2, { status: 1 }, { stamp: 'shiyong' }],
])('shows under tab %i a grabbed coupon with %j as %j', (tab, facts, card) => {
  expect(kinds[0]!.card(coupon(facts), subTabs[tab]!)).toMatchObject(card)
})

it('continues a list without a total as long as a full page contains something new', () => {
  const all = Array.from({ length: 12 }, (_, id) => ({ id }))
  expect(untilNothingNew([], all.slice(0, 10), 10).total).toBe(11)
  expect(untilNothingNew(all.slice(0, 10), all.slice(10), 10)).toEqual({ records: all.slice(10), total: 12 })
  // A back end without paging returns the same records again, or all of them at once.
  expect(untilNothingNew(all, all, 10)).toEqual({ records: [], total: 12 })
  expect(untilNothingNew([], all, 10)).toEqual({ records: all, total: 12 })
})
