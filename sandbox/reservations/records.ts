import type { ReservationRecord } from '@/pages/appointmentPKG/records'
import { picture, state } from '../server'
import { day, findScenicArea, moment, visitors as people } from '../world'

/** The visitors' reservations of scenic areas: what the app makes, and what visitors or staff use at the gate. */

/** A reservation with the account that it belongs to. */
export interface Reservation extends ReservationRecord {
  openId: string
}

/** Under which id the reservation service keeps a scenic area. Not all of them can be reserved. */
const reservable = ['1001', '1002', '1008', '1012']
export const reservationIdOf = (scenicId: string) => (reservable.includes(scenicId) ? `R${scenicId}` : undefined)

const reservation = (
  id: string,
  scenicId: string,
  [beginTime, endTime]: [string, string],
  facts: Partial<Reservation> = {},
): Reservation => {
  const visitor = people()[0]!
  const area = findScenicArea(scenicId)
  return {
    id,
    openId: visitor.openId,
    scenicId,
    scenicName: area?.name ?? '',
    reservationId: reservationIdOf(scenicId) ?? '',
    reservationSessionId: `${scenicId}-${beginTime}`,
    reservationType: 1,
    reservationDate: day(),
    beginTime,
    endTime,
    createTime: moment(-1, '20:15:00'),
    name: visitor.member?.name ?? visitor.nick,
    phone: visitor.phone,
    certificateType: '身份证',
    certificateCode: '529901199003070021',
    carryFlag: 0,
    carryLst: [],
    recordStatus: 0,
    exchangeCode: `harlen-r${id}`,
    coverPath: area?.coverUrl ?? picture('view/area-town.jpg'),
    ...facts,
  }
}

/** The first visitor has one for the old town today, two for the museum next to it, and others that can't be used. */
export const reservations = state<Reservation[]>('reservations', () => [
  reservation('6601', '1008', ['08:30', '21:30']),
  reservation('6602', '1012', ['09:00', '12:00']),
  reservation('6603', '1012', ['13:00', '17:00']),
  reservation('6604', '1001', ['07:30', '12:00'], { reservationDate: day(3), recordStatus: -1 }),
  reservation('6605', '1002', ['08:30', '17:00'], { reservationDate: day(-9), recordStatus: 1 }),
])

export const findReservation = (id: string) => reservations.value.find((one) => one.id === id)

/** Whether somebody can enter with it now. */
export const isUsable = ({ recordStatus }: Reservation) => Number(recordStatus) === 0

/** Lets its visitors in. */
export function enter(record: Reservation) {
  record.recordStatus = 1
}
