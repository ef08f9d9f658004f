import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { describeOffer } from './offer'

// Eight in the morning at the destination.
beforeEach(() => void vi.useFakeTimers({ now: Date.UTC(2026, 4, 1, 0, 0, 0) }))
afterEach(() => void vi.useRealTimers())

it.each([
  [
    { preferenceType: '0', preferenceNum: 1250, purchaseAbove: 10000 },
    { amount: 12.5, condition: '满100元可用' },
  ],
  [
    { preferenceType: 1, purchaseAbove: '0' },
    { free: true, amount: undefined, condition: '任意金额可用' },
  ],
  [
    { validTimeType: '1', useTimePeriod: 7 },
    { condition: '', validity: '领取后7天内可用', overdue: false },
  ],
  [{ useStartTime: '2026-04-01 00:00:00' }, { validity: '2026-04-01 00:00:00 - ' }],
  [{ useEndTime: '2026-05-01 08:00:00' }, { overdue: false }],
  [{ useEndTime: '2026-05-01 07:59:59' }, { overdue: true }],
  [
    { useEndTime: '2026-06-01 00:00:00', status: 2, unUsedCount: 1 },
    { overdue: true, held: true },
  ],
])('describes an offer with %j as %j', (offer, text) => {
  expect(describeOffer(offer)).toMatchObject(text)
})
