import type { CheckInList } from '@/pages/scenicPKG/consumeCode/api'
import { reservationIdOf } from './reservations/areas'
import { enter, findReservation, isUsable, reservations as made } from './reservations/records'
import { refuse, reservations } from './server'
import { distance, findScenicArea, placeOf, type Place } from './world'

/** Visitors use their reservations without the staff, but only at the gate. */

const AT_THE_GATE = 3000

export default [
  reservations.post<CheckInList, { openId: string; scenicId: string } & Partial<Place>>(
    '/reservation-consumer/selfconsumerRecordList',
    ({ params, visitor }) => {
      const area = findScenicArea(params.scenicId) ?? refuse('景区不存在')
      const own = made.value.filter(({ scenicId, openId }) => scenicId === area.id && openId === visitor.openId)
      const usable = own.filter(isUsable)
      const list = { scenicId: area.id, scenicName: area.name }
      if (!usable.length) {
        const errMsg = own.some(({ recordStatus }) => Number(recordStatus) === 1)
          ? '您的预约已核销'
          : '您今天没有该景区的预约'
        return { ...list, status: 2, errMsg, recordDetailVos: [] }
      }
      const recordDetailVos = usable.map(({ id, reservationDate, beginTime, endTime }) => ({
        id,
        reservationDate,
        beginTime,
        endTime,
      }))
      const from = placeOf(params)
      if (!from || distance(from, area) > AT_THE_GATE) {
        return { ...list, status: 1, errMsg: '您目前的定位不在景区范围内，不能核销', recordDetailVos }
      }
      return { ...list, recordDetailVos }
    },
  ),
  reservations.post<null, { id: string; userName: string }>(
    '/reservation-consumer/selfconsumer',
    ({ params, visitor }) => {
      const record = findReservation(params.id)
      if (record?.openId !== visitor.openId) return refuse('预约不存在')
      if (Number(record.recordStatus) === 1) refuse('该预约已核销，请勿重复操作', '00007')
      if (!isUsable(record)) refuse('该预约当前不能核销')
      enter(record)
      return null
    },
  ),
  reservations.post<{ reservationId?: string }, { id: string }>('/reservation/queryForReservationId', ({ params }) => ({
    reservationId: reservationIdOf(params.id),
  })),
]
