import { expect, it, vi } from 'vitest'
import type { Invitations } from './api'
import { countInvitations, findHindrance } from './rules'

it.each([
  [{}, '活动不存在'],
  [{ startDate: '2026-05-02' }, '还未开始'],
  [{ startDate: '2026-05-01 12:00:01' }, '还未开始'],
  [{ startDate: '2026-05-01 12:00:00', endDate: '2026-05-01 11:59:59' }, '已结束'],
  [{ startDate: '2026-04-01', endDate: '2026-04-30' }, '已结束'],
  [{ startDate: '2026-04-01', endDate: '2026-05-01' }, undefined],
  [{ startDate: '2026-04-01', endDate: null }, undefined],
])('checks at noon on 1 May whether an activity with %o is open: %s', (activity, hindrance) => {
  // The phone is in London.
  vi.useFakeTimers({ now: new Date('2026-05-01T04:00:00Z') })
  const found = findHindrance(activity)
  vi.useRealTimers()
  expect(found).toEqual(hindrance && expect.stringContaining(hindrance))
})

it.each([
  ['all if more friends may be invited', { isNextInvite: 'T', wechatActivityRule: { maxLottery: 1 } }, 8, 8],
  ['all if the response has no rules', {}, 8, 8],
  ['all if the vendor doesn’t say', { isNextInvite: null, wechatActivityRule: { maxLottery: 1 } }, 8, 8],
  ['those that earn a draw', { isNextInvite: 'F', wechatActivityRule: { maxLottery: 2, freeTimePerDay: 3 } }, 6, 6],
  ['all if there is no limit', { isNextInvite: 'F', wechatActivityRule: null }, 8, 8],
] as const)('counts invitations: %s', (_, answer, count, listed) => {
  const inviteFriendsHistories = Array.from({ length: 8 }, (_, id) => ({
    id: `${id}`,
    inviteeName: '',
    createDatetime: '',
  }))
  const invited = countInvitations({ ...answer, inviteFriendsHistories } satisfies Invitations)
  expect([invited.count, invited.list.length]).toEqual([count, listed])
})
