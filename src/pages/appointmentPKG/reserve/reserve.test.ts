import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { refuse, reservations } from '../../../../sandbox/server'
import { answerFetch } from '../../../../sandbox/server/testing'
import { open, relaunch } from '@/kit/nav'
import { setStorage } from '@/kit/storage'
import { startPages } from '@/kit/testing'
import { layer } from '@/kit/ui'
import { useStore } from '@/store'
import type { UserInfo } from '@/store'
import { destinationMoment } from '@/utils/dates'
import { saveCorrection } from '@/utils/requests/lostAnswers'
import type { ReservationRequest } from '../api'
import Page from './main.vue'

const PAGE = '/pages/appointmentPKG/reserve/main'
beforeAll(() => startPages({ [PAGE]: Page }))
beforeEach(async () => {
  await relaunch('/pages/home/main')
  useStore().setUserInfo({ id: '1', phone: '13800001001' } as UserInfo)
  useStore().setToken('t')
  setStorage('makeUserInfo', { name: '林疏桐', certificateType: '护照', certificateCode: 'E90210007', phone: '1' })
})

const submit = () => document.querySelector('form')!.dispatchEvent(new Event('submit'))
const result = () => document.querySelector('.reservation-info h2')?.textContent
const explanation = () => document.querySelector('.reservation-info p')?.textContent

async function reserve(code: string, reason = '不能预约'): Promise<ReservationRequest> {
  const sent = answerFetch(
    reservations.post('/reservation/queryForDetail', () => refuse('系统繁忙')),
    reservations.post('/reservation/appoint', () => refuse(reason, code)),
  )
  await open(PAGE, { reservationSessionId: '7', name: '别人', phone: '13900000000', maxPersonNum: 2 })
  await vi.waitFor(() => expect(document.querySelector('form')).toBeTruthy())
  submit()
  submit()
  const requests = () => sent.filter(({ url }) => url.endsWith('/appoint'))
  await vi.waitFor(() => expect(requests()).toHaveLength(1))
  return requests()[0]!.json() as Promise<ReservationRequest>
}

it('sends the visitor’s details from the form, not from the link, and shows a refusal as a failure', async () => {
  const { name, phone, reservationSessionId } = await reserve('green', '您已预约成功，请勿重复预约')
  expect([name, phone, reservationSessionId]).toEqual(['林疏桐', '13800001001', '7'])
  await vi.waitFor(() => expect([result(), explanation()]).toEqual(['预约失败', '您已预约成功，请勿重复预约']))
})

it('keeps the form on the screen if the back end only refuses its contents', async () => {
  await reserve('00010')
  await vi.waitFor(() => expect(layer.toast.value?.message).toBe('不能预约'))
  expect(result()).toBeUndefined()
})

it('refuses to send the form while the visitor’s correction of a name is being saved', async () => {
  answerFetch(reservations.post<object>('/reservation/queryForDetail', () => ({})))
  await open(PAGE, { reservationSessionId: '7' })
  await vi.waitFor(() => expect(document.querySelector('form')).toBeTruthy())
  let saved = () => {}
  const correcting = saveCorrection(
    { kind: 'traveller', id: 1 },
    () => new Promise<void>((resolve) => (saved = resolve)),
    async () => {},
  )
  submit()
  await vi.waitFor(() => expect(layer.toast.value?.message).toBe('您的修改正在保存，请稍候'))
  expect(result()).toBeUndefined()
  saved()
  await correcting
})

it('finds the reservation in the list if the response has no id', async () => {
  const record = { id: 6601, reservationSessionId: 7, scenicName: '霁川古城', recordStatus: 0 }
  answerFetch(
    reservations.post('/reservation/queryForDetail', () => refuse('系统繁忙')),
    reservations.post<object>('/reservation/queryUserAppointSessions', () => []),
    reservations.post<object>('/reservation/appoint', () => ({})),
    reservations.post<object>('/reservation/userAppointList', () => [{ ...record, createTime: destinationMoment() }]),
  )
  await open(PAGE, { reservationSessionId: '7' })
  await vi.waitFor(() => expect(document.querySelector('form')).toBeTruthy())
  submit()
  await vi.waitFor(() => expect(result()).toBe('预约成功'))
  expect(document.querySelector('.reservation-info')?.textContent).toContain('霁川古城')
})
