import { reactive } from 'vue'
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { vendor } from '../../../../../sandbox/server'
import { answerFetch } from '../../../../../sandbox/server/testing'
import { setUpPage } from '@/kit/testing'
import { layer } from '@/kit/ui'
import { addDays, destinationDate, destinationTime, followDay } from '@/utils/dates'
import type { TicketProduct } from '../types'
import type { Selection } from './choice'
import { onSale, product, slot } from './testing'
import { useTicketChoice } from './useTicketChoice'

const today = destinationDate()
const tomorrow = addDays(today, 1)
/** The days and slots that the vendor has on sale, and whether it has seat areas. */
let open: { days: string[]; slots: string[]; areas: boolean; untilToday: string }

beforeEach(() => {
  open = { days: [today, tomorrow], slots: ['T1', 'T2'], areas: true, untilToday: '00:00:00' }
  layer.dialogs.length = 0
  localStorage.clear()
  setActivePinia(createPinia())
  const areas = [
    { subAreaCode: 'A', subAreaName: '堂前区', saleNum: 50 },
    { subAreaCode: 'B', subAreaName: '雅座', saleNum: 3 },
  ]
  answerFetch(
    vendor.post<object>('/api/hotel/queryTicketDaily', () => ({
      resultCode: 0,
      resultInfo: open.days.map((rsvDate) => ({ rsvDate, saleNum: 90, isClosed: 'F' })),
    })),
    // By default, today's slots have been over since midnight.
    vendor.post<object, { occDate: string }>('/api/hotel/queryTicketTimeFrame', ({ params }) => ({
      resultCode: 0,
      resultInfo: open.slots.map((code) => ({
        ...slot({ code }),
        beginTime: '00:00:00',
        latestRsvTime: params.occDate === today ? open.untilToday : '23:59:59',
      })),
    })),
    vendor.post<object>('/api/hotel/listProducts', () => ({
      resultCode: 0,
      resultInfos: [{ ...product, saleNum: 90 }],
    })),
    vendor.relay<object>('/MxTicket/querySeatAreaList', () =>
      open.areas ? { resultCode: 0, resultInfo: areas } : { resultCode: 1, msg: '该场次不分区' },
    ),
  )
})
let close = () => {}
afterEach(() => {
  close()
  vi.useRealTimers()
  followDay()
  vi.unstubAllGlobals()
})

function start(facts: Partial<TicketProduct> = {}, rules = {}) {
  const selection = reactive<Selection>({
    days: [],
    date: '',
    slot: '',
    area: '',
    specs: {},
    counts: {},
    holders: {},
  })
  const sale = onSale({ listed: [{ ...product, ...facts }], rules })
  const choosing = setUpPage(() => useTicketChoice(sale, selection))
  close = choosing.close
  return { selection, ...choosing }
}

it('moves on to the next day if today’s slots are over', async () => {
  const { choice, days } = start()
  await vi.waitFor(() => expect(choice.value).toMatchObject({ date: tomorrow, slot: { code: 'T1' } }))
  expect(days.value.map(({ saleNum }) => saleNum)).toEqual([0, 90])
})

it.each([
  ['says that a chosen day is over', {}, true, 1],
  ['says that a suggested day is over', {}, false, 1],
  ['shows no message for an annual ticket', { ticketType: 'ANNUAL' }, false, 0],
])('%s after midnight while the page stays open', async (_, rules, isChosen, messages) => {
  open.slots = []
  const { choice, selection } = start({}, rules)
  await vi.waitFor(() => expect(choice.value?.date).toBe(today))
  if (isChosen) selection.date = today
  open.days = [tomorrow]
  vi.useFakeTimers({ now: Date.now() + 86_400_000, toFake: ['Date'] })
  followDay()
  await vi.waitFor(() => expect(choice.value?.date).toBe(tomorrow))
  expect([selection.date, layer.dialogs.length]).toEqual([messages ? tomorrow : '', messages])
})

it('orders nothing if the suggested time has ended while the page was open, and says so', async () => {
  const at = (time: string) => destinationTime(`${today} ${time}`)
  vi.useFakeTimers({ now: at('12:00'), toFake: ['Date'] })
  open.untilToday = '12:30:00'
  const { choice, confirmChoice } = start()
  await vi.waitFor(() => expect(choice.value).toMatchObject({ date: today, slot: { code: 'T1' } }))
  expect(confirmChoice()).toBe(true)
  vi.setSystemTime(at('12:31'))
  expect(confirmChoice()).toBe(false)
  await vi.waitFor(() => expect(layer.dialogs).toHaveLength(1))
  expect(choice.value?.date).toBe(tomorrow)
})

it('says that nothing is left', async () => {
  const { choice, soldOut } = start({}, { onlyBuyToday: 'T' })
  await vi.waitFor(() => expect(soldOut.value).toBe('已售罄'))
  expect(choice.value).toBeUndefined()
})

it('resets everything below a new choice, and takes no more seats than there are', async () => {
  const { choice, selection, chooseArea, chooseSlot, addNum, jianNum } = start({ isOpenChooseArea: 'T' })
  await vi.waitFor(() => expect(choice.value?.area?.subAreaCode).toBe('A'))
  const number = () => choice.value?.products[0]?.number
  for (let more = 0; more < 4; more++) addNum(choice.value!.products[0]!)
  expect(number()).toBe(5)
  chooseArea('B')
  expect(number()).toBe(3)
  addNum(choice.value!.products[0]!)
  expect(number()).toBe(3)
  jianNum(choice.value!.products[0]!)
  selection.holders.P1 = [{ commonName: '林见山', commonMobile: '', commonIdNo: '' }]

  chooseSlot('T2')
  // The seats of the other slot are still loading.
  expect(choice.value).toBeUndefined()
  await vi.waitFor(() => expect(choice.value).toMatchObject({ slot: { code: 'T2' }, area: { subAreaCode: 'A' } }))
  expect(choice.value?.products).toMatchObject([{ number: 1, contactList: [] }])
})

it('keeps the counts and holders if a tap changes nothing', async () => {
  const { choice, selection, chooseDay, chooseSlot, takeDays, addNum } = start()
  await vi.waitFor(() => expect(choice.value?.slot?.code).toBe('T1'))
  const { date } = choice.value!
  addNum(choice.value!.products[0]!)
  chooseDay(date)
  chooseSlot('T1')
  takeDays([
    { day: addDays(date, -1), saleNum: 9 },
    { day: date, saleNum: 9, isSelect: true },
  ])
  expect(selection.counts).toEqual({ P1: 2 })
  expect(choice.value).toMatchObject({ date, products: [{ number: 2 }] })
})

it('sells tickets without a seat area if the vendor has none', async () => {
  open.areas = false
  const { choice } = start({ isOpenChooseArea: 'T' })
  await vi.waitFor(() => expect(choice.value).toMatchObject({ areas: [], products: [{ number: 1 }] }))
  expect(layer.toast.value?.message).toBe('该场次不分区')
})

it('says so if a chosen day or time is no longer available', async () => {
  open.days.push(addDays(today, 2))
  const { choice, chooseDay, confirmChoice, load } = start()
  const takeMessages = () => layer.dialogs.splice(0).map(({ options }) => options.content)
  chooseDay(addDays(today, 2))
  await vi.waitFor(() => expect(choice.value?.slot?.code).toBe('T1'))
  await load()
  expect(takeMessages()).toEqual([])

  // The visitor accepts the suggested time and orders.
  confirmChoice()
  open.slots = ['T2']
  await load()
  await vi.waitFor(() => expect(takeMessages()).toEqual(['您选的时间已不可预订，请重新确认选择后再下单']))
  expect(choice.value).toMatchObject({ date: addDays(today, 2), slot: { code: 'T2' } })

  open.days.pop()
  await load()
  await vi.waitFor(() => expect(takeMessages()).toEqual(['您选的日期已不可预订，请重新确认选择后再下单']))
  expect(choice.value).toMatchObject({ date: tomorrow })
})
