import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { features, reservations } from '../../../../sandbox/server'
import { answerFetch } from '../../../../sandbox/server/testing'
import { back, open, relaunch } from '@/kit/nav'
import { button, setVisibility, startPages } from '@/kit/testing'
import { layer } from '@/kit/ui'
import type { ReservationArea, ReservationSession } from '../records'
import Page from './main.vue'

const PAGE = '/pages/appointmentPKG/scenicDetails/main'
beforeAll(() => startPages({ [PAGE]: Page }))
beforeEach(async () => {
  layer.dialogs.length = 0
  await relaunch('/pages/home/main')
})

const dates = [{ reservationDate: '2030-05-01' }, { reservationDate: '2030-05-02' }]
const area = reservations.post<Partial<ReservationArea>>('/reservation/queryForDetail', () => ({
  reservationId: 'R1',
  scenicId: '1',
  scenicName: '云隐山',
  reservationType: '3',
  dateVoList: dates,
}))
const others = [
  reservations.post('/reservation/queryScenicReservationDetailByScenic', () => null),
  features.post('/product/base/queryPageForScenicReservation', () => null),
]
const session = (beginTime: string, sessionStatus = '1') =>
  ({
    reservationSessionId: beginTime,
    beginTime,
    endTime: '',
    sessionStatus,
    useNum: 0,
    limitNum: 9,
  }) as ReservationSession

const texts = (selector: string) =>
  Array.from(document.querySelectorAll<HTMLButtonElement>(selector)).map(({ textContent }) => textContent!.trim())

/** A response that is sent when the test calls `answer`. */
function later<T>() {
  let answer!: (value: T) => void
  const promise = new Promise<T>((resolve) => (answer = resolve))
  return { promise, answer }
}

it('shows the time slots of the selected day if the response for another day arrives later', async () => {
  const first = later<ReservationSession[]>()
  answerFetch(
    area,
    ...others,
    reservations.post<ReservationSession[]>('/reservation/queryUserAppointSessions', () => []),
    reservations.post<ReservationSession[], { reservationDate: string }>(
      '/reservation/querySessionList',
      ({ params }) => (params.reservationDate === '2030-05-01' ? first.promise : [session('10:00')]),
    ),
  )
  await open(PAGE, { reservationId: 'R1' })
  await vi.waitFor(() => expect(texts('[role=tab]')).toHaveLength(2))
  button('2030-05-02').click()
  await vi.waitFor(() => expect(texts('.time b')).toEqual(['10:00 -']))
  first.answer([session('08:00')])
  await new Promise((resolve) => setTimeout(resolve, 30))
  expect(texts('.time b')).toEqual(['10:00 -'])
})

it('sells no tickets for other time slots after a reservation, even if the reservation loads after the slots', async () => {
  const held = later<ReservationSession[]>()
  answerFetch(
    area,
    ...others,
    reservations.post<ReservationSession[]>('/reservation/queryUserAppointSessions', () => held.promise),
    reservations.post<ReservationSession[]>('/reservation/querySessionList', () => [
      session('08:00', '3'),
      session('10:00'),
    ]),
  )
  await open(PAGE, { reservationId: 'R1' })
  await vi.waitFor(() => expect(button('购票').disabled).toBe(false))
  button('购票').click()
  await vi.waitFor(() => expect(layer.dialogs.map(({ options }) => options.title)).toEqual(['购票提示']))
  // A reservation for another day: no more tickets can be bought for these time slots.
  held.answer([session('09:00', '4')])
  await vi.waitFor(() => expect(button('购票').disabled).toBe(true))
})

it('keeps the chosen day and the open list of tickets of a visitor who has returned, even if the area reloads later', async () => {
  const reloaded = later<void>()
  let loads = 0
  answerFetch(
    reservations.post<Partial<ReservationArea>>('/reservation/queryForDetail', async () => {
      if (++loads > 1) await reloaded.promise
      return { reservationId: 'R1', scenicId: '1', reservationType: '3', scenicName: `${loads}`, dateVoList: dates }
    }),
    ...others,
    reservations.post<ReservationSession[]>('/reservation/queryUserAppointSessions', () => []),
    reservations.post<ReservationSession[], { reservationDate: string }>(
      '/reservation/querySessionList',
      ({ params }) => [session(params.reservationDate, '4')],
    ),
  )
  await open(PAGE, { reservationId: 'R1' })
  await vi.waitFor(() => expect(texts('[role=tab]')).toHaveLength(2))
  await open('/pages/appointmentPKG/reserve/main')
  await back()
  button('2030-05-02').click()
  await vi.waitFor(() => expect(texts('.time b')).toEqual(['2030-05-02 -']))
  button('购票').click()
  reloaded.answer()
  await vi.waitFor(() => expect(texts('h1')).toContain('2'))
  expect(texts('[role=tab][aria-selected=true]')).toEqual(['2030-05-02'])
  expect(texts('.bottom-sheet h2')).toEqual(['景区购票'])
})

it('keeps the chosen day while the visitor is in another app, and begins with the first day after a reservation', async () => {
  const days = answerFetch(
    area,
    ...others,
    reservations.post<ReservationSession[]>('/reservation/queryUserAppointSessions', () => []),
    reservations.post<ReservationSession[], { reservationDate: string }>(
      '/reservation/querySessionList',
      ({ params }) => [session(params.reservationDate)],
    ),
  )
  const countLoads = () => days.filter(({ url }) => url.includes('querySessionList')).length
  await open(PAGE, { reservationId: 'R1' })
  await vi.waitFor(() => expect(texts('[role=tab]')).toHaveLength(2))
  button('2030-05-02').click()
  await vi.waitFor(() => expect(texts('.time b')).toEqual(['2030-05-02 -']))

  const loads = countLoads()
  setVisibility('hidden')
  setVisibility('visible')
  await vi.waitFor(() => expect(countLoads()).toBe(loads + 1))
  expect(texts('[role=tab][aria-selected=true]')).toEqual(['2030-05-02'])

  await open('/pages/appointmentPKG/reserve/main')
  await back()
  await vi.waitFor(() => expect(texts('.time b')).toEqual(['2030-05-01 -']))
  expect(countLoads()).toBe(loads + 2)
})
