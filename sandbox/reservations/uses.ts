import type { ReservationUse } from '@/pages/checkedPKG/records'
import { state, type StaffMember } from '../server'
import { moment } from '../world'
import { enter, reservations, type Reservation } from './records'

/** Records of used reservations: when they were used, and who admitted the visitors. */

interface Entrance {
  recordId: string
  userId: string
  consumerUserName: string
  consumerDateTime: string
}

const entrances = state<Entrance[]>('reservationEntrances', () => [
  { recordId: '6605', userId: '1', consumerUserName: '周闻溪', consumerDateTime: moment(-9, '09:12:40') },
])

export function admit(record: Reservation, { id, name }: StaffMember): void {
  enter(record)
  entrances.value.unshift({
    recordId: record.id,
    userId: id,
    consumerUserName: name,
    consumerDateTime: moment(),
  })
}

/** Visitors may also have used the reservation by themselves. */
export function entranceOf({ id, reservationDate, beginTime }: Reservation): Entrance {
  const alone = { recordId: id, userId: '', consumerUserName: '游客自助核销' }
  return (
    entrances.value.find(({ recordId }) => recordId === id) ?? {
      ...alone,
      consumerDateTime: `${reservationDate} ${beginTime}:00`,
    }
  )
}

export const useOf = (record: Reservation): ReservationUse & { userId: string } => {
  const { userId, consumerDateTime, consumerUserName } = entranceOf(record)
  const { id, scenicName, name, phone, certificateType, certificateCode, reservationDate, beginTime, endTime } = record
  return {
    id,
    scenicName,
    name,
    phone,
    certificateType,
    certificateCode,
    reservationDate,
    beginTime,
    endTime,
    userId,
    consumerDateTime,
    consumerUserName,
    reservationNum: 1 + record.carryLst.length,
    carryNum: record.carryLst.length,
  }
}

/** All used reservations, the last one first. */
export const allUses = () =>
  reservations.value
    .filter(({ recordStatus }) => Number(recordStatus) === 1)
    .map(useOf)
    .sort((a, b) => b.consumerDateTime.localeCompare(a.consumerDateTime))
