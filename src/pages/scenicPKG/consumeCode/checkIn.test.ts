/*
 * Opens the check-in page of a scenic area and checks that it uses a reservation, or tells the
 * visitor why it can't and what to do next. The page starts by itself when opened, so each test
 * sets up the back end's answers first. `beforeEach` supplies a token, a position and an `openid`,
 * and tests that need another state overwrite it before `open`.
 */
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { refuse, reservations } from '../../../../sandbox/server'
import { answerFetch } from '../../../../sandbox/server/testing'
import { open, relaunch, runHooks, top } from '@/kit/nav'
import { setStorage } from '@/kit/storage'
import { button, startPages } from '@/kit/testing'
import { useStore } from '@/store'
import Page from './main.vue'

const PAGE = '/pages/scenicPKG/consumeCode/main'
beforeAll(() => startPages({ [PAGE]: Page }))
beforeEach(async () => {
  await relaunch('/pages/home/main')
  useStore().setToken('t')
  useStore().setLocation({ latitude: 27.7, longitude: 109.2, createTime: Date.now() })
  setStorage('openid', 'o1')
})

/**
 * One reservation and no `status`: the page uses it without waiting for a tap.
 */
const one = reservations.post<object>('/reservation-consumer/selfconsumerRecordList', () => ({
  scenicName: '古城',
  recordDetailVos: [{ id: '7' }],
}))

it('uses a reservation only once if the app comes to the front during the request', async () => {
  // The delay of 60 ms keeps the request pending while the `show` hooks run below.
  const use = vi.fn(() => new Promise<null>((resolve) => setTimeout(() => resolve(null), 60)))
  answerFetch(one, reservations.post('/reservation-consumer/selfconsumer', use))
  await open(PAGE, { scenicId: '1' })
  await vi.waitFor(() => expect(use).toHaveBeenCalled())
  // Acts as if the app had come back to the front. A page that simply started over here would use
  // the reservation twice.
  runHooks(top.value!, 'show')
  await vi.waitFor(() => expect(top.value!.url).toContain('particulars/main?id=7'))
  expect(use).toHaveBeenCalledTimes(1)
})

it('offers the details of a reservation that has been used already', async () => {
  answerFetch(
    one,
    reservations.post('/reservation-consumer/selfconsumer', () => refuse('该预约已核销', '00007')),
  )
  // The code `00007` is `USED`, for which the page offers the reservation's details besides the
  // message.
  await open(PAGE, { scenicId: '1' })
  await vi.waitFor(() => expect(document.body.textContent).toContain('查看详情'))
  expect(document.body.textContent).toContain('该预约已核销')
})

it('sends no request without a position, and says why', async () => {
  // Replaces the position from `beforeEach`, so that the page has none to fall back on.
  useStore().setLocation({} as never)
  setStorage('getLocation_permission', '')
  setStorage('location_refuse_time', Date.now())
  const sent = answerFetch(one)
  await open(PAGE, { scenicId: '1' })
  await vi.waitFor(() => expect(document.body.textContent).toContain('您目前的定位不在景区范围内'))
  // Even the list of reservations wasn't requested, so the message comes from the page itself.
  expect(sent).toHaveLength(0)
})

it('locates a visitor again who was too far away and scans the code once more', async () => {
  setStorage('getLocation_permission', 'authorized')
  const latitudes: unknown[] = []
  answerFetch(
    reservations.post<object, { latitude: unknown }>('/reservation-consumer/selfconsumerRecordList', ({ params }) => {
      // One entry for each request of the list shows which position each scan was made with.
      latitudes.push(params.latitude)
      return { status: 1, errMsg: '太远了' }
    }),
  )
  await open(PAGE, { scenicId: '1' })
  await vi.waitFor(() => expect(document.body.textContent).toContain('太远了'))
  // Leaves the page, so that the next `open` counts as a new scan.
  await relaunch('/pages/home/main')
  await open(PAGE, { scenicId: '1' })
  // The first scan sends the stored 27.7. The test never stores 27.7196, so the second value shows
  // that the phone was located anew.
  await vi.waitFor(() => expect(latitudes).toEqual([27.7, 27.7196]))
})

// `CheckInList` declares `status` as a number, but the types don't check what the back end sends.
// A strict comparison of '2' with 2 would fail and hide the button.
it('lets a visitor without a reservation make one, even if the status comes as a string', async () => {
  answerFetch(
    reservations.post<object>('/reservation-consumer/selfconsumerRecordList', () => ({
      scenicName: '古城',
      status: '2',
      errMsg: '您今天没有该景区的预约',
    })),
    reservations.post<object>('/reservation/queryForReservationId', () => ({ reservationId: 'R1' })),
  )
  await open(PAGE, { scenicId: '1' })
  await vi.waitFor(() => button('立即预约'))
  button('立即预约').click()
  await vi.waitFor(() => expect(top.value!.url).toContain('scenicDetails/main?reservationId=R1'))
})

it('shows a network error if the area’s reservation id can’t be loaded', async () => {
  answerFetch(
    reservations.post<object>('/reservation-consumer/selfconsumerRecordList', () => ({
      status: 2,
      errMsg: '没有预约',
    })),
    reservations.post<object>('/reservation/queryForReservationId', () => {
      // Thrown rather than returned with `refuse`, because a broken connection is meant here, not
      // an answer that says no.
      throw new Error('The line is dead')
    }),
  )
  await open(PAGE, { scenicId: '1' })
  await vi.waitFor(() => button('立即预约'))
  button('立即预约').click()
  // The list itself has loaded, so this message can only stem from the request for the reservation
  // id.
  await vi.waitFor(() => expect(document.body.textContent).toContain('网络不给力'))
})
