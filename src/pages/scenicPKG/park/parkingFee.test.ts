import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it } from 'vitest'
import { destinationMoment } from '@/utils/dates'
import { noteHandOver, notePayment } from '@/utils/orders/payment'
import { isDue, isSettled, leaveMs, mayBePaid, stayText } from './parkingFee'
import type { ParkingFee } from './parkingFee'

const minutesAgo = (count: number) => destinationMoment(Date.now() - count * 60_000)
const fee = (facts: Partial<ParkingFee> = {}): ParkingFee => ({
  orderId: 'PK1',
  plate: '贵D12345',
  inTime: minutesAgo(90),
  getTime: minutesAgo(0),
  stopTimeTotal: 90,
  payCharge: 8,
  status: 0,
  paidFreeTime: 15,
  thirdStatus: 1,
  ...facts,
})

beforeEach(() => {
  localStorage.clear()
  setActivePinia(createPinia())
})

it.each([
  ['that is unpaid', {}, 0, true],
  ['that can’t be paid now', { thirdStatus: 0 }, 0, false],
  ['paid ten minutes ago', { status: 5, payTime: minutesAgo(10) }, 5, false],
  ['paid at an unknown time', { status: 5, payTime: null }, 15, false],
  ['whose time to leave has run out', { status: 5, payTime: minutesAgo(20) }, 0, true],
])('returns how long the car may still stay, and whether payment is due: a fee %s', (_, facts, minutes, due) => {
  expect(Math.round(leaveMs(fee(facts)) / 60_000)).toBe(minutes)
  expect(isDue(fee(facts))).toBe(due)
})

it('doesn’t treat a fee as due while its payment, or a second one, is being booked', () => {
  notePayment('PK1')
  expect(isDue(fee())).toBe(false)
  expect(isSettled(fee({ status: 5, payTime: minutesAgo(20) }))).toBe(true)
  // The fee shows a recent payment: it is the one that was noted, so nothing is being booked any more.
  expect(isDue(fee({ status: 5, payTime: minutesAgo(3), paidFreeTime: 2 }))).toBe(true)
})

it('keeps a fee due if it may have been paid in another app, but perhaps pending until it shows the payment', () => {
  noteHandOver('PK1')
  const again = { status: 5, paidFreeTime: 2 }
  const fees = [fee(), fee({ ...again, payTime: minutesAgo(20) }), fee({ ...again, payTime: minutesAgo(3) })]
  expect(fees.map((one) => [isDue(one), mayBePaid(one)])).toEqual([
    [true, true],
    [true, true],
    [true, false],
  ])
})

it.each([
  [1505, '1天1小时5分钟'],
  [60, '1小时'],
  [0, ''],
])('writes %i minutes as %j', (minutes, text) => expect(stayText(minutes)).toBe(text))
