import { createCipheriv, createDecipheriv } from 'node:crypto'
import { defineComponent, h } from 'vue'
import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { open, relaunch } from '@/kit/nav'
import { startPages } from '@/kit/testing'
import { settings } from '@/settings'
import { seal, unseal } from './exchange'
import { grabButton, isClockWrong } from './states'
import { useActivityClock } from './useActivityClock'

const encrypt = (text: string) => {
  const cipher = createCipheriv('aes-128-ecb', settings.COUPON_KEY, null)
  return cipher.update(text, 'utf8', 'base64') + cipher.final('base64')
}

it('encrypts requests and decrypts responses with the coupon service’s AES', () => {
  const decipher = createDecipheriv('aes-128-ecb', settings.COUPON_KEY, null)
  const sent = seal({ userId: 1001, groupId: '7601', couponActivityId: '7611' })
  expect(decipher.update(sent, 'base64', 'utf8') + decipher.final('utf8')).toBe(
    '{"userId":1001,"groupId":"7601","couponActivityId":"7611"}',
  )
  expect(unseal(encrypt('{"couponTitle":"满100减20"}'))).toEqual({ couponTitle: '满100减20' })
})

it.each([['not Base64!'], ['c2hvcnQ='], [encrypt('no record')], [encrypt('null')]])('refuses %s', (text) => {
  expect(() => unseal(text)).toThrow()
})

it.each([
  [0, 1, '本期活动已结束'],
  [1, 0, '券已抢完'],
  [1, 2, '券已抢到'],
  [1, 3, '抢券'],
  [2, 3, '抢券'],
  [2, 1, '尚未开始'],
] as const)('disables the button in state %i with stock %i, and labels it %s', (timing, stock, label) => {
  expect(grabButton(timing, stock)).toEqual({ label, active: false })
})

/* ---------- the clock ---------- */

const jumped = vi.fn()
let clock: ReturnType<typeof useActivityClock>
const Page = defineComponent(() => {
  clock = useActivityClock({ startTime: '2026-05-02 09:01:02', endTime: '2026-05-02 10:00:00' }, jumped)
  return () => h('p')
})
beforeAll(() => startPages({ '/pages/couponPKG/cpRob/main': Page }))
beforeEach(async () => {
  await relaunch('/pages/home/main')
  await open('/pages/couponPKG/cpRob/main')
  // Eight in the morning at the destination.
  vi.useFakeTimers({ now: Date.UTC(2026, 4, 1, 0, 0, 0) })
})
afterEach(() => {
  vi.useRealTimers()
  jumped.mockClear()
})

it('counts down to the start by the destination’s time, and then switches to “running”', () => {
  clock.start()
  expect(clock.digits.value).toEqual({ day: 1, hour: '01', min: '01', second: '02' })
  vi.setSystemTime(Date.UTC(2026, 4, 2, 1, 1, 0))
  clock.start()
  expect(clock.cpState.value).toBe(2)
  vi.advanceTimersByTime(2250)
  expect(clock.cpState.value).toBe(1)
  expect(clock.digits.value).toEqual({ day: 0, hour: '00', min: '00', second: '00' })
  vi.setSystemTime(Date.UTC(2026, 4, 2, 2, 0, 0))
  clock.start()
  expect(clock.cpState.value).toBe(0)
})

it('notices within a second if the phone’s clock is changed, but ignores the time that the page was hidden', async () => {
  clock.start()
  vi.advanceTimersByTime(5000)
  vi.setSystemTime(Date.now() + 9000)
  vi.advanceTimersByTime(1000)
  expect(jumped).not.toHaveBeenCalled()
  vi.setSystemTime(Date.now() - 11_001)
  vi.advanceTimersByTime(1000)
  expect(jumped).toHaveBeenCalledOnce()

  clock.start()
  void open('/pages/home/main')
  vi.setSystemTime(Date.now() + 60_000)
  vi.advanceTimersByTime(5000)
  clock.start()
  expect(jumped).toHaveBeenCalledOnce()
})

it.each([
  ['2026-05-01 08:01:00', false],
  ['2026-05-01 08:01:01', true],
  ['2026-05-01 07:58:59', true],
  ['soon', false],
  [null, false],
])('says whether the phone’s clock is wrong if the service’s time is %s: %s', (time, wrong) => {
  expect(isClockWrong(time)).toBe(wrong)
})
