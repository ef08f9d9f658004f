import { effectScope, shallowRef } from 'vue'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { serverNow } from '../dates'
import { useCountDown, useTimeToPay } from './useTimeToPay'

beforeEach(() => void vi.useFakeTimers({ now: new Date('2024-05-01T04:00:00Z') }))
afterEach(() => vi.useRealTimers())

it('counts down to the end, or until its page is closed', () => {
  const scope = effectScope()
  const { getCountDown } = scope.run(useCountDown)!
  const heard: (string | null)[] = []
  const hear = (text: string | null) => heard.push(text)

  expect(getCountDown('2024-05-01 12:00:00', 30 * 60, hear)).toBe('30:00:00')
  // A new countdown replaces the previous one.
  expect(getCountDown('2024-05-01 11:45:02', 15, hear)).toBe('00:02')
  vi.advanceTimersByTime(5000)
  expect(heard).toEqual(['30:00:00', '00:02', '00:01', null])

  getCountDown('2024-05-01 12:00:00', 15, hear)
  scope.stop()
  vi.advanceTimersByTime(5000)
  expect(heard).toHaveLength(5)
})

it('reports only once that the time has run out, and only for an order that still waits to be paid', async () => {
  const scope = effectScope()
  const ranOut = vi.fn()
  const order = shallowRef({ end: (serverNow() + 1500) as number | undefined })
  const left = scope.run(() =>
    useTimeToPay(
      () => order.value,
      ({ end }) => end,
      ranOut,
    ),
  )!
  expect(left.value).toBe('00:01')
  // The order has been paid.
  order.value = { end: undefined }
  await vi.advanceTimersByTimeAsync(3000)
  expect([left.value, ranOut.mock.calls.length]).toEqual(['', 0])

  order.value = { end: serverNow() + 1500 }
  await vi.advanceTimersByTimeAsync(3000)
  expect([left.value, ranOut.mock.calls.length]).toEqual(['', 1])
  // The reloaded order isn't cancelled yet: `ranOut` isn't called again and again.
  order.value = { end: serverNow() - 1500 }
  await vi.advanceTimersByTimeAsync(3000)
  expect(ranOut).toHaveBeenCalledTimes(1)
  scope.stop()
})
