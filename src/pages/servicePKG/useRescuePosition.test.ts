import { expect, it, vi } from 'vitest'
import { destinationMoment } from '@/utils/dates'
import { findVisitor } from '@/utils/visitor/findVisitor'
import { useRescuePosition } from './useRescuePosition'

vi.mock('@/utils/visitor/findVisitor', () => ({ findVisitor: vi.fn(), findVisitorAnew: vi.fn() }))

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

it('shows the time of a position that the phone already had, and keeps a newer one', async () => {
  const { point, since, locate } = useRescuePosition()
  const timeOf = (age: number) => destinationMoment(Date.now() - age).slice(11, 16)
  const old = { ...here, accuracy: 5000, age: 900_000 }
  vi.mocked(findVisitor).mockResolvedValueOnce(old)
  await locate()
  expect([point.value, since.value]).toEqual([here, timeOf(900_000)])

  const later = { latitude: 27.8, longitude: 109.3 }
  vi.mocked(findVisitor)
    .mockResolvedValueOnce({ ...later, age: 300_000 })
    .mockResolvedValueOnce(old)
  await locate()
  await locate()
  expect([point.value, since.value]).toEqual([later, timeOf(300_000)])
})

it.each([
  ['with its time', { ...here, foundAt: Date.parse('2026-05-01T06:05:00Z') }, here],
  ['of unknown age', here, undefined],
])('decides whether to use a position %s from the previous page', (_, handed, taken) => {
  expect(useRescuePosition(handed).point.value).toEqual(taken)
})
