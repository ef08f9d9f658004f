import { h, nextTick, shallowRef } from 'vue'
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { open, relaunch } from '@/kit/nav'
import { startPages } from '@/kit/testing'
import { layer } from '@/kit/ui'
import CuCalendar from './CuCalendar.vue'

const props = shallowRef<Record<string, unknown>>({})
const changes: string[][] = []
const Page = () =>
  h(CuCalendar, {
    show: true,
    'onUpdate:show': (show: boolean) => (props.value = { ...props.value, show }),
    onChange: (days: string[]) => void changes.push(days),
    ...props.value,
  })

async function begin(own: Record<string, unknown>) {
  changes.length = 0
  props.value = own
  await open('/pages/shop/main')
  await vi.waitFor(() => expect(days()).not.toHaveLength(0))
}

const days = () => [...document.querySelectorAll<HTMLElement>('.van-calendar__day')]
const openDays = () =>
  days().flatMap((day, index) => (day.classList.contains('van-calendar__day--disabled') ? [] : index + 1))
const marked = (look: string) => days().flatMap((day, index) => (day.classList.contains(`is-${look}`) ? index + 1 : []))
const title = () => document.querySelector('.van-calendar__header-subtitle-text')?.textContent
async function tap(day: number) {
  days()[day - 1]!.click()
  await nextTick()
}
async function press(name: string) {
  document.querySelector<HTMLElement>(name)!.click()
  await nextTick()
}
const CONFIRM = '.bottom-sheet footer button'
const upTo = (last: number, first = 1) => Array.from({ length: last - first + 1 }, (_, index) => first + index)

beforeAll(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2024-05-20T12:00:00+08:00') })
  startPages({ '/pages/shop/main': Page as never })
})
afterAll(() => void vi.useRealTimers())
beforeEach(() => relaunch('/pages/home/main'))

it.each([
  ['days up to today', {}, upTo(20)],
  ['days up to `defaultDate`', { defaultDate: '2024-05-10 08:00:00' }, upTo(10)],
  ['days from `minDate` to `maxDate`', { minDate: '2024-05-20', maxDate: '2025-05-20' }, upTo(31, 20)],
  ['only the days in `useDate`', { useDate: ['2024-05-03', '2024-06-04'], minDate: '2024-05-09' }, [3]],
])('offers %s', async (_, own, offered) => {
  await begin(own)
  expect(openDays()).toEqual(offered)
})

it('emits the chosen day once it is confirmed, but never today if that isn’t available', async () => {
  await begin({ useDate: ['2024-05-21', '2024-05-22'] })
  await press(CONFIRM)
  expect([changes, marked('selected')]).toEqual([[], []])
  await tap(23)
  await tap(22)
  expect(changes).toEqual([])
  await press(CONFIRM)
  expect([changes, props.value.show]).toEqual([[['2024-05-22']], false])
})

it('emits a range after each tap and when it is confirmed', async () => {
  await begin({ mode: 'range', maxDate: '2024-05-31' })
  await tap(12)
  await tap(9)
  await tap(15)
  expect(changes).toEqual([['2024-05-12'], ['2024-05-09'], ['2024-05-09', '2024-05-15']])
  expect([marked('start'), marked('middle'), marked('end')]).toEqual([[9], upTo(14, 10), [15]])
  await press(CONFIRM)
  expect(changes[3]).toEqual(['2024-05-09', '2024-05-15'])

  await tap(20)
  props.value = { ...props.value, show: true }
  await nextTick()
  await press(CONFIRM)
  expect([changes.length, props.value.show]).toEqual([5, false])
})

it('starts at the current month, and stays within the allowed years', async () => {
  await begin({ defaultDate: '2024-08-01', maxYear: 2024 })
  expect(title()).toBe('2024年5月')
  await press('.van-icon-arrow-double-right')
  expect([title(), layer.toast.value?.message]).toEqual(['2024年5月', '日期超出范围啦'])
})

it('emits the tapped day in each month that is shown, or the last day of a shorter month', async () => {
  await begin({ isChange: true, maxDate: '2024-12-31' })
  await tap(31)
  await press('.van-icon-arrow')
  await press('.van-icon-arrow')
  await press(CONFIRM)
  expect(changes).toEqual([['2024-05-20'], ['2024-06-30'], ['2024-07-31'], ['2024-07-31']])
})
