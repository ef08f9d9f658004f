import { defineComponent, h, nextTick, ref } from 'vue'
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { answerFetch } from '../../../sandbox/server/testing'
import brands from '../../../sandbox/hotelBrands'
import { open, relaunch } from '@/kit/nav'
import { startPages } from '@/kit/testing'
import { useStore } from '@/store'
import type { StayCalendar } from '@/store'
import Calendar from './components/Calendar.vue'
import LevelPrice from './components/LevelPrice.vue'
import { stayOf } from './stay'

const stay = ref<Partial<StayCalendar>>({})
const changes: StayCalendar[] = []
const calendar = ref<InstanceType<typeof Calendar>>()
const filter = ref<InstanceType<typeof LevelPrice>>()
const Page = defineComponent(() => () => [
  h(Calendar, {
    ref: calendar,
    modelValue: stay.value,
    'onUpdate:modelValue': (now: Partial<StayCalendar>) => void (stay.value = now),
    onChange: (now: StayCalendar) => void changes.push(now),
  }),
  h(LevelPrice, { ref: filter }),
])

beforeAll(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2024-08-31T12:00:00+08:00') })
  answerFetch(...brands)
  startPages({ '/pages/shop/main': Page })
})
afterAll(() => void vi.useRealTimers())
beforeEach(async () => {
  await relaunch('/pages/home/main')
  changes.length = 0
})

const buttons = () => [...document.querySelectorAll<HTMLElement>('.bottom-sheet button')]
const press = async (name: string) => {
  buttons()
    .find(({ textContent }) => textContent.trim() === name)!
    .click()
  await nextTick()
}

it.each([
  ['2024-08-31', '2024-09-02', '今日', '周一', 2],
  ['2024-08-31', '2024-09-01', '今日', '明日', 1],
  ['2024-12-31', '2025-01-01', '周二', '周三', 1],
])('names the days of a stay from %s to %s', (start, end, startWeek, endWeek, checkInDays) => {
  const { checkInArr, ...chosen } = stayOf(start, end)
  expect(chosen).toMatchObject({ startWeek, endWeek, checkInDays })
  expect([checkInArr[0], checkInArr.at(-1), checkInArr.length]).toEqual([start, end, checkInDays + 1])
})

it('starts with tonight if no stay is given, and emits a chosen stay only after it is confirmed', async () => {
  stay.value = {}
  await open('/pages/shop/main')
  expect(changes).toEqual([stayOf('2024-08-31', '2024-09-01')])

  calendar.value!.open()
  await vi.waitFor(() => expect(document.querySelector('.van-calendar__day--end')).toBeTruthy())
  const days = [...document.querySelectorAll<HTMLElement>('.van-calendar__day')].filter(
    (day) => !day.className.includes('disabled') && day.textContent,
  )
  expect(days[0]!.textContent).toContain('今日')
  days[2]!.click()
  await nextTick()
  days[4]!.click()
  await nextTick()
  expect(changes).toHaveLength(1)
  await press('确定')
  expect(changes[1]).toEqual(stayOf('2024-09-02', '2024-09-04'))
  expect([useStore().calendar, stay.value]).toEqual([changes[1], changes[1]])
})

it('applies a brand only after a tap on "完成"', async () => {
  await open('/pages/shop/main')
  filter.value!.open()
  await vi.waitFor(() => expect(buttons().length).toBeGreaterThan(5))
  await press('望川')
  expect(useStore().levelPrice).toEqual({})
  await press('完成')
  const chosen = { brand: { id: 'WANGCHUAN', name: '望川' }, min: 0, max: null, priceDescribe: '', starDescribe: [] }
  expect(useStore().levelPrice).toMatchObject(chosen)

  filter.value!.open()
  await vi.waitFor(() => expect(buttons().length).toBeGreaterThan(5))
  await press('重置')
  expect(document.querySelector('.bottom-sheet [aria-checked=true]')).toBeNull()
  expect(useStore().levelPrice).toMatchObject(chosen)
  await press('完成')
  expect(useStore().levelPrice.brand).toEqual({})
})
