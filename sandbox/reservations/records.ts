import type { ReservationRecord } from '@/pages/appointmentPKG/records'
import { state } from '../server'
import { day, idNumbers, moment, visitors as people } from '../world'
import { findReservationArea, reservationIdOf, sessionIdOf } from './areas'

/** The visitors' reservations of scenic areas. The app creates them, and visitors or staff use them at the gate. */

/** A reservation with the account that it belongs to. */
export interface Reservation extends ReservationRecord {
  openId: string
}

/** The fields that reservations copy from their area. The `id` among them is still the area's. */
export const areaFacts = (reservationId: string) => ({ ...findReservationArea(reservationId)!, dateVoList: undefined })

const reservation = (
  id: string,
  scenicId: string,
  [beginTime, endTime]: [string, string],
  facts: Partial<Reservation> = {},
): Reservation => {
  const visitor = people()[0]!
  const reservationDate = facts.reservationDate ?? day()
  return {
    ...areaFacts(reservationIdOf(scenicId)!),
    id,
    openId: visitor.openId,
    reservationSessionId: sessionIdOf(scenicId, reservationDate, beginTime),
    reservationDate,
    beginTime,
    endTime,
    createTime: moment(-1, '20:15:00'),
    name: visitor.member?.name ?? visitor.nick,
    phone: visitor.phone,
    certificateType: '身份证',
    certificateCode: idNumbers.林疏桐,
    carryFlag: 0,
    carryLst: [],
    recordStatus: 0,
    exchangeCode: `harlen-r${id}`,
    ...facts,
  }
}

const past = (daysAgo: number, recordStatus: number | string): Partial<Reservation> => ({
  reservationDate: day(-daysAgo),
  createTime: moment(-daysAgo - 2, '19:40:00'),
  recordStatus,
})

/**
 * The first visitor has one for the old town today, two for the museum next to it, and others that can't be used: too
 * early, used, cancelled, expired and over.
 */
export const reservations = state<Reservation[]>('reservations', () => [
  reservation('6601', '1008', ['08:30', '21:30']),
  reservation('6602', '1012', ['09:00', '12:00']),
  reservation('6603', '1012', ['13:00', '17:00']),
  reservation('6604', '1001', ['09:30', '12:00'], {
    reservationDate: day(3),
    recordStatus: -1,
    carryFlag: 1,
    carryLst: [{ carryName: '林小满', carryCertificateType: '护照', carryCertificateCode: 'E90210007' }],
  }),
  reservation('6605', '1002', ['08:30', '12:00'], past(9, 1)),
  reservation('6606', '1005', ['09:00', '17:00'], past(14, 2)),
  reservation('6607', '1006', ['08:00', '17:30'], past(20, '3')),
  reservation('6608', '1002', ['12:00', '17:00'], past(31, 4)),
  // The service knows more states than the app, and some reservations never got a code.
  reservation('6609', '1002', ['08:30', '12:00'], { ...past(40, 9), exchangeCode: null, coverPath: null }),
  ...[1, 2, 3].map((turn) => reservation(`661${turn}`, '1002', ['12:00', '17:00'], past(60 * turn, 4))),
])

export const findReservation = (id: string) => reservations.value.find((one) => one.id === id)

/** Whether visitors can enter with the reservation now. */
export const isUsable = ({ recordStatus }: Reservation) => Number(recordStatus) === 0

/** Whether the reservation takes a place: it was neither cancelled nor missed. */
export const isHeld = ({ recordStatus }: Reservation) => Number(recordStatus) < 1

/** Marks the reservation as used. */
export function enter(record: Reservation) {
  record.recordStatus = 1
}
