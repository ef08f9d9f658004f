import { nextTick } from 'vue'
import { beforeAll, beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { app, features, refuse } from '../../../../sandbox/server'
import { answerFetch } from '../../../../sandbox/server/testing'
import { listen } from '@/kit/events'
import { relaunch } from '@/kit/nav'
import { startPages } from '@/kit/testing'
import { useStore } from '@/store'
import { addDays, destinationDate, followDay } from '@/utils/dates'
import { addableKinds, fetchAddable } from './addable'
import { addPlaces } from './addPlaces'
import type { StoredDay, TripDayChange } from './api'
import SelectPage from './select.vue'

const ROUTE = '/pages/playToolsPKG/schedule/select'
const today = destinationDate()
const tomorrow = addDays(today, 1)

let stored: Record<string, StoredDay | null>
let created: TripDayChange[][]
let failures: number

beforeAll(() => startPages({ [ROUTE]: SelectPage }))
beforeEach(() => {
  created = []
  failures = 0
  // A hotel stored as type 0, although it is the vendor's, and a scenic area with the same id as another hotel.
  stored = {
    [today]: {
      id: 'd1',
      existCardDtoList: [
        { cardDataType: 0, existIds: [1] },
        { cardDataType: 1, existIds: [2] },
      ],
    },
  }
  answerFetch(
    app.post<object>('/hotel/pageList', () => ({
      records: Array.from({ length: 20 }, (_, index) => ({
        hotelId: index + 1,
        hotelName: `客栈${index + 1}`,
        marlixCode: 'VH',
      })),
      total: 20,
    })),
    features.post<StoredDay | null, { travelDate: string }>(
      '/travelAssistant/queryForCardIdsByDate',
      ({ params: { travelDate } }) => (failures-- > 0 ? refuse('系统繁忙') : (stored[travelDate] ?? null)),
    ),
    features.post<null, TripDayChange[]>('/travelAssistant/create', ({ params }) => {
      created.push(params)
      return null
    }),
  )
})

const card = (cardDataType: number, cardDataId: number) => ({ cardDataType, cardDataId })
const old = [card(0, 1), card(1, 2)].map(({ cardDataType, cardDataId }) => ({ cardDataId, cardDataType }))

it('sends only dates that lack places, with the stored ones, and then emits `refreshSchedule`', async () => {
  /** The number of requests that had been sent at each event. */
  const emitted: number[] = []
  onTestFinished(listen('refreshSchedule', () => emitted.push(created.length)))
  await addPlaces({ [today]: [card(7, 1), card(7, 2)], [tomorrow]: [card(1, 5)] })
  expect(created).toEqual([
    [
      { id: 'd1', travelDate: today, cardList: [card(7, 2), ...old] },
      { id: '', travelDate: tomorrow, cardList: [card(1, 5)] },
    ],
  ])
  expect(emitted).toEqual([1])
  await addPlaces({ [today]: [card(7, 1)] })
  expect(created).toHaveLength(1)
})

it('sends nothing if the stored places of a date fail to load', async () => {
  failures = 1
  await expect(addPlaces({ [today]: [card(7, 3)] })).rejects.toBeDefined()
  expect(created).toEqual([])
})

it('allows fifteen new places for a date besides those that are stored', async () => {
  useStore().setToken('token')
  await relaunch(ROUTE)
  const rows = () => [...document.querySelectorAll<HTMLButtonElement>('[role="checkbox"]')]
  await vi.waitFor(() => expect(rows()).toHaveLength(20))
  await vi.waitFor(() => expect(rows().filter(({ disabled }) => disabled)).toHaveLength(1))
  for (const row of rows()) {
    row.click()
    await nextTick()
  }
  const chosen = () => document.querySelectorAll('.chosen-bar li').length
  expect(chosen()).toBe(15)
  await vi.waitFor(() => expect(document.body.textContent).toContain('每日目的地卡片数不超过15个'))
  rows()[1]!.click()
  await nextTick()
  expect(chosen()).toBe(14)

  // The page stays open over midnight.
  vi.useFakeTimers({ now: Date.now() + 86_400_000, toFake: ['Date'] })
  followDay()
  await nextTick()
  vi.useRealTimers()
  expect([chosen(), document.querySelector('.chosen-bar .date b')?.textContent]).toEqual([0, tomorrow])
})

it('restores a choice, unless its places were added after all', async () => {
  const store = useStore()
  store.setToken('token')
  store.setUserInfo({ id: '1' })
  const chosen = () => document.querySelectorAll('.chosen-bar li').length
  await relaunch(ROUTE)
  await vi.waitFor(() => expect(document.querySelectorAll('[role="checkbox"]')).toHaveLength(20))
  document.querySelectorAll<HTMLButtonElement>('[role="checkbox"]')[4]!.click()
  await nextTick()

  // The phone ends the app.
  await relaunch('/pages/home/main')
  await relaunch(ROUTE)
  await vi.waitFor(() => expect(document.querySelectorAll('[role="checkbox"]')).toHaveLength(20))
  expect(chosen()).toBe(1)
  stored[today]!.existCardDtoList!.push({ cardDataType: 7, existIds: [5] })
  await relaunch('/pages/home/main')
  await relaunch(ROUTE)
  await vi.waitFor(() => expect(chosen()).toBe(0))
})

it('uses the vendor’s name, level and opening hours for scenic areas whose tickets it sells', async () => {
  const noted = { name: '古城', tag: '景区', businessTime: '09:00-17:00' }
  const marlixScenicInfo = { descript: '霁川古城', levelDesc: '4A', startTime: '08:30:00', endTime: '21:30:00' }
  answerFetch(
    app.post<object>('/scenic/queryForPage', () => ({
      records: [
        { ...noted, id: 1, marlixScenicCode: 'MX1', marlixScenicInfo },
        { ...noted, id: 2, marlixScenicCode: 'MX2' },
      ],
    })),
  )
  const scenic = addableKinds.find(({ key }) => key === 'scenic')!
  const { records } = await fetchAddable(scenic, '', { pageNo: 1, pageSize: 10, firstResult: 0 })
  expect(records).toMatchObject([
    { name: '霁川古城', tag: '4A', hours: '08:30 - 21:30' },
    { name: '古城', tag: '景区', hours: '09:00-17:00' },
  ])
})
