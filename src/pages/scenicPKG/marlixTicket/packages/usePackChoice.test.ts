import { reactive, ref } from 'vue'
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { vendor } from '../../../../../sandbox/server'
import { answerFetch } from '../../../../../sandbox/server/testing'
import { setUpPage } from '@/kit/testing'
import { layer } from '@/kit/ui'
import { addDays, destinationDate } from '@/utils/dates'
import { slot } from '../booking/testing'
import { area, packOnSale } from './testing'
import type { PackDay } from './types'
import { usePackChoice } from './usePackChoice'
import type { PackSelection } from './usePackChoice'

const today = destinationDate()
const later = (days: number) => addDays(today, days)
/** The days that the vendor has on sale. */
let sold: PackDay[]
let slots: string[] | undefined
const day = (days: number, realPrice = 100): PackDay => ({ rsvDate: later(days), saleNum: 9, realPrice })

beforeEach(() => {
  sold = [day(1), day(2), day(3), day(4), day(80, 300)]
  slots = ['T1', 'T2']
  layer.dialogs.length = 0
  localStorage.clear()
  setActivePinia(createPinia())
  answerFetch(
    vendor.get<object, { fromDate: string; toDate: string }>('/api/hotel/queryPackDailyDetail', ({ params }) => ({
      resultCode: 0,
      resultInfo: sold.filter(({ rsvDate }) => rsvDate >= params.fromDate && rsvDate <= params.toDate),
    })),
    vendor.post<object>('/api/hotel/queryTicketTimeFrame', () =>
      slots ? { resultCode: 0, resultInfo: slots.map((code) => slot({ code })) } : { resultCode: 1 },
    ),
    vendor.relay<object>('/MxTicket/querySeatAreaList', () => ({
      resultCode: 0,
      resultInfo: [area('A', 2), area('B', 5)],
    })),
  )
})
afterEach(() => vi.unstubAllGlobals())

function start(product = packOnSale()) {
  const selection = reactive<PackSelection>({ days: [], date: '', ticketDay: '', slot: '' })
  const seats = ref(2)
  const choosing = setUpPage(() => usePackChoice(product, selection, () => seats.value))
  return { selection, seats, ...choosing }
}
const takeMessages = () => layer.dialogs.splice(0).map(({ options }) => options.content)

it('keeps days, slot and seats consistent, and says so if a choice is no longer available', async () => {
  const { choice, seats, chooseDay, chooseTicketDay, selection, load } = start()
  await vi.waitFor(() =>
    expect(choice.value).toMatchObject({ date: later(1), ticketDay: later(1), departure: later(3) }),
  )
  chooseDay(later(2))
  chooseTicketDay(later(4))
  selection.slot = 'T2'
  seats.value = 5
  await vi.waitFor(() => expect(choice.value).toMatchObject({ slot: { code: 'T2' }, area: { subAreaCode: 'B' } }))

  await load()
  expect(choice.value).toMatchObject({ date: later(2), ticketDay: later(4), slot: { code: 'T2' } })
  expect(takeMessages()).toEqual([])
  slots = ['T1']
  await load()
  await vi.waitFor(() => expect(takeMessages()).toEqual(['您选的游玩时间已不可预订，请重新确认选择后再下单']))
  expect(choice.value).toMatchObject({ ticketDay: later(4), slot: { code: 'T1' } })
})

it('reloads a day from the calendar, however far away it is', async () => {
  const { choice, takeDays, load, isSoldOut } = start()
  await vi.waitFor(() => expect(choice.value).toBeDefined())
  takeDays([{ day: later(80), saleNum: 9, price: 300, isSelect: true }])
  await vi.waitFor(() => expect(choice.value).toMatchObject({ date: later(80), realPrice: 300 }))
  sold[4] = day(80, 350)
  await load()
  await vi.waitFor(() => expect(choice.value?.realPrice).toBe(350))

  sold.pop()
  await load()
  await vi.waitFor(() => expect(takeMessages()).toEqual(['您选的入住日期已不可预订，请重新确认选择后再下单']))
  expect([choice.value?.date, isSoldOut.value]).toEqual([later(1), false])
})

it('sells a package without a time slot only if the vendor has none', async () => {
  slots = undefined
  const { choice, error, load } = start()
  await vi.waitFor(() => expect(error.value).toBeDefined())
  expect(choice.value).toBeUndefined()
  slots = []
  await load()
  expect(choice.value).toMatchObject({ ticketDay: later(1), slots: [] })
})
