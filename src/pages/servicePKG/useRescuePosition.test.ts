import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { ref } from 'vue'
import { setUpPage } from '@/kit/testing'
import { useStore } from '@/store'
import { adoptServerTime } from '@/utils/dates'
import { findVisitor, findVisitorAnew } from '@/utils/visitor/findVisitor'
import type { VisitorPosition } from '@/utils/visitor/findVisitor'
import { useRescuePosition } from './useRescuePosition'

vi.mock('@/utils/visitor/findVisitor', () => ({ findVisitor: vi.fn(), findVisitorAnew: vi.fn() }))
vi.mock('@/kit/page', async (original) => ({ ...(await original<object>()), useCovered: () => ref(false) }))

const MINUTE = 60_000
const here = { latitude: 27.7, longitude: 109.2 }
/** 1.1 km from `here`. */
const there = { latitude: 27.71, longitude: 109.2 }

beforeEach(() => {
  setActivePinia(createPinia())
  vi.resetAllMocks()
  vi.useFakeTimers({ now: new Date('2026-05-01T14:05:30+08:00') })
  adoptServerTime(Date.now(), Date.now())
})

const start = (...handed: Parameters<typeof useRescuePosition>) => setUpPage(() => useRescuePosition(...handed))

it('keeps the last position that was found here, with its time, if the phone doesn’t find a new one', async () => {
  const { point, since, locate } = start()
  await locate()
  expect([point.value, since.value]).toEqual([undefined, undefined])

  vi.mocked(findVisitor).mockResolvedValueOnce(here)
  await locate()
  expect([point.value, since.value]).toEqual([here, undefined])

  const located = locate()
  // The position stays while the phone looks for a new one.
  expect([point.value, since.value]).toEqual([here, undefined])
  await located
  expect([point.value, since.value]).toEqual([here, '14:05'])
})

it('says when a position is from as soon as it is a minute old, even while the phone looks for a new one', async () => {
  const { point, since, locate } = start()
  vi.mocked(findVisitor).mockResolvedValueOnce(here)
  await locate()
  await vi.advanceTimersByTimeAsync(MINUTE + 1000)
  expect([point.value, since.value]).toEqual([here, '14:05'])

  let find = () => {}
  vi.mocked(findVisitor).mockReturnValueOnce(new Promise((resolve) => (find = () => resolve(there))))
  const located = locate()
  await vi.advanceTimersByTimeAsync(1000)
  expect([point.value, since.value]).toEqual([here, '14:05'])
  find()
  await located
  expect([point.value, since.value]).toEqual([there, undefined])

  await vi.advanceTimersByTimeAsync(24 * 60 * MINUTE)
  expect(since.value).toBe('05-01 14:06')
})

it('shows a rough position while the phone looks for an exact one', async () => {
  const { point, isRough, since, locate } = start()
  let find = () => {}
  vi.mocked(findVisitor).mockResolvedValueOnce({ ...here, accuracy: 5000, age: 15 * MINUTE })
  vi.mocked(findVisitorAnew).mockReturnValueOnce(new Promise((resolve) => (find = () => resolve(there))))
  const located = locate()
  await vi.waitFor(() => expect(findVisitorAnew).toHaveBeenCalled())
  expect([point.value, isRough.value, since.value]).toEqual([here, true, '13:50'])
  find()
  await located
  expect([point.value, isRough.value, since.value]).toEqual([there, false, undefined])
})

it('stops looking for an exact position once the visitor has left the page', async () => {
  const { locate, close } = start()
  vi.mocked(findVisitor).mockResolvedValueOnce({ ...here, accuracy: 5000 })
  const located = locate()
  close()
  await located
  expect(findVisitorAnew).not.toHaveBeenCalled()
})

it.each<[string, number, VisitorPosition, VisitorPosition, typeof here, string | undefined]>([
  // Minutes between the two, the last position, the new one, and which is shown with what time.
  ['an exact one', 2, here, there, there, undefined],
  ['an exact one after a rough one', 2, { ...here, accuracy: 5000 }, there, there, undefined],
  ['a rough one that may be the same place', 2, here, { ...there, accuracy: 2000 }, here, '14:05'],
  ['a rough one that may be the same place, much later', 9, here, { ...there, accuracy: 2000 }, there, undefined],
  ['a rough one elsewhere', 2, here, { ...there, accuracy: 500 }, there, undefined],
  ['an older one', 2, here, { ...there, accuracy: 500, age: 15 * MINUTE }, here, '14:05'],
  ['an old one that is newer', 9, here, { ...there, accuracy: 500, age: 4 * MINUTE }, there, '14:10'],
])('decides whether to replace a position by %s', async (_, minutes, last, next, shown, time) => {
  const { point, since, locate } = start()
  vi.mocked(findVisitorAnew).mockImplementation(findVisitor)
  vi.mocked(findVisitor).mockResolvedValue(last)
  await locate()
  await vi.advanceTimersByTimeAsync(minutes * MINUTE)
  vi.mocked(findVisitor).mockResolvedValue(next)
  await locate()
  expect([point.value, since.value]).toEqual([shown, time])
})

it('shows the right time, and the newest position, if the phone’s clock was ahead until the server corrected it', async () => {
  const { point, since, locate } = start()
  vi.mocked(findVisitor).mockResolvedValueOnce(here)
  await locate()
  adoptServerTime(Date.now() - 60 * MINUTE, Date.now())
  expect(since.value).toBeUndefined()
  await vi.advanceTimersByTimeAsync(2 * MINUTE)
  expect(since.value).toBe('13:05')
  vi.mocked(findVisitor).mockResolvedValueOnce(there)
  await locate()
  expect([point.value, since.value]).toEqual([there, undefined])
})

it.each([
  ['with its time', { ...here, foundAt: Date.parse('2026-05-01T14:03:00+08:00') }, here, '14:03'],
  ['of unknown age', here, undefined, undefined],
])('decides whether to use a position %s from the previous page', (_, handed, taken, time) => {
  const { point, since } = start(handed)
  expect([point.value, since.value]).toEqual([taken, time])
})

it('uses the last position that another page has found, like one that was found here', async () => {
  const { point, since, locate } = start()
  const findElsewhere = (position: VisitorPosition, minutesAgo: number) =>
    useStore().setLocation({ ...position, createTime: Date.now() - minutesAgo * MINUTE })
  findElsewhere(here, 61)
  await locate()
  expect(point.value).toBeUndefined()

  // It is more exact than the phone's new one.
  findElsewhere(here, 4)
  vi.mocked(findVisitor).mockResolvedValueOnce({ ...there, accuracy: 2000 })
  await locate()
  expect([point.value, since.value]).toEqual([here, '14:01'])

  findElsewhere({ ...there, accuracy: 2000 }, 2)
  await locate()
  expect([point.value, since.value]).toEqual([here, '14:01'])
  findElsewhere(there, 3)
  await locate()
  expect([point.value, since.value]).toEqual([there, '14:02'])
})
