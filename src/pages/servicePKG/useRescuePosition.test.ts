import { expect, it, vi } from 'vitest'
import { destinationMoment } from '@/utils/dates'
import { findVisitor } from '@/utils/findVisitor'
import { useRescuePosition } from './useRescuePosition'

vi.mock('@/utils/findVisitor', () => ({ findVisitor: vi.fn(), findVisitorAnew: vi.fn() }))

const here = { latitude: 27.7, longitude: 109.2 }

it('keeps the last position that was found here, with its time, if the phone doesn’t find a new one', async () => {
  const { point, since, locate } = useRescuePosition()
  await locate()
  expect([point.value, since.value]).toEqual([undefined, undefined])

  vi.mocked(findVisitor).mockResolvedValueOnce(here)
  await locate()
  expect([point.value, since.value]).toEqual([here, undefined])
  const time = destinationMoment().slice(11, 16)

  const answer = locate()
  // The position stays while the phone looks for a new one.
  expect([point.value, since.value]).toEqual([here, undefined])
  await answer
  expect([point.value, since.value]).toEqual([here, time])
})

it.each([
  ['with its time', { ...here, foundAt: Date.parse('2026-05-01T06:05:00Z') }, here],
  ['of unknown age', here, undefined],
])('decides whether to use a position %s from the previous page', (_, handed, taken) => {
  expect(useRescuePosition(handed).point.value).toEqual(taken)
})
