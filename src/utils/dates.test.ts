import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { computed } from 'vue'
import {
  adoptServerTime,
  destinationDate,
  destinationMoment,
  destinationTime,
  followDay,
  isRecent,
  monthsLater,
  serverNow,
} from './dates'

const now = Date.parse('2024-05-01T04:00:00Z')
beforeEach(() => void vi.useFakeTimers({ now }))
afterEach(() => vi.useRealTimers())

it.each([
  ['2024-05-01 12:00:00', now],
  ['2024/5/1 12:00', now],
  ['2024-05-01', now - 12 * 3600_000],
  ['soon', NaN],
])('reads %s as the destination’s time', (text, time) => {
  expect(destinationTime(text)).toBe(time)
})

it('follows the clock of the server, not that of the phone', () => {
  // A response that took eight seconds doesn't change a clock that is right.
  adoptServerTime(now - 4000, now - 8000, 1000)
  expect(serverNow()).toBe(now)
  // The phone's clock is ten minutes ahead.
  adoptServerTime(now - 600_000, now - 200, 1000)
  expect(serverNow()).toBeGreaterThanOrEqual(now - 600_000)
  expect(serverNow()).toBeLessThanOrEqual(now - 600_000 + 1200)
  adoptServerTime(now, now)
  expect(serverNow() - now).toBeLessThanOrEqual(1)
})

it("begins a new day at the destination's midnight", () => {
  expect(destinationDate(Date.parse('2024-12-31T15:59:59Z'))).toBe('2024-12-31')
  expect(destinationDate(Date.parse('2024-12-31T16:00:00Z'))).toBe('2025-01-01')
})

it('updates the date on a page that stays open at midnight, and after a clock that was a day off', () => {
  vi.setSystemTime('2025-03-01T15:59:00Z')
  followDay()
  const today = computed(() => destinationDate())
  expect(today.value).toBe('2025-03-01')
  vi.advanceTimersByTime(60_000)
  expect(today.value).toBe('2025-03-02')
  // The phone was asleep at the next midnight.
  vi.setSystemTime('2025-03-03T01:00:00Z')
  followDay()
  expect(today.value).toBe('2025-03-03')

  const yesterday = Date.now() - 86_400_000
  adoptServerTime(yesterday, Date.now())
  expect(today.value).toBe('2025-03-02')
  adoptServerTime(Date.now(), Date.now())
  expect(today.value).toBe('2025-03-03')
})

it.each([
  ['just now', 0, true],
  ['long ago', -60_001, false],
  ['by a clock that was ahead', 1000, false],
  ['at an unknown time', NaN, false],
])('says whether a time that was noted %s is recent', (_, offset, recent) => {
  expect(isRecent(Date.now() + offset, 60_000)).toBe(recent)
})

it.each([
  ['2024-08-31 23:30:00', 6, '2025-02-28 23:30:00'],
  ['2024-02-29 00:30:00', -6, '2023-08-29 00:30:00'],
])('adds months: %s and %i months are %s', (from, months, to) => {
  expect(destinationMoment(monthsLater(destinationTime(from), months))).toBe(to)
})

it('returns NaN if there is no time', () => {
  expect(monthsLater(destinationTime(''), 6)).toBeNaN()
})
