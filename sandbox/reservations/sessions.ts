import type { ReservationSession } from '@/pages/appointmentPKG/records'
import { day, daysAhead, moment } from '../world'
import { isAnnounced, reservationIdOf, sessionIdOf, timesOf } from './areas'
import { isHeld, reservations } from './records'

/** The time slots that can be reserved, and how full they are. */

const PLACES = 200
/** How full the time slots of a busy area are, in turn: free, crowded, very full, without a place. */
const busyness = [0.3, 0.62, 0.9, 1]

const personsOf = ({ carryLst }: { carryLst: unknown[] }) => 1 + carryLst.length

/** The time slots of a day as a visitor sees them. */
export function sessionsOn(scenicId: string, date: string, openId: string): ReservationSession[] {
  const { times = [], busy, companions } = timesOf(scenicId)
  const ahead = daysAhead(date)
  if (ahead < 0) return []
  return times.map(([beginTime, endTime], index) => {
    const reservationSessionId = sessionIdOf(scenicId, date, beginTime)
    const taken = reservations.value.filter((one) => one.reservationSessionId === reservationSessionId && isHeld(one))
    const usual = PLACES * busyness[busy ? (index + ahead) % busyness.length : index % 2]!
    const useNum = Math.min(PLACES, usual + taken.reduce((sum, one) => sum + personsOf(one), 0))
    const own = taken.find((one) => one.openId === openId)
    const isOver = date === day() && endTime < moment().slice(11, 16)
    const sessionStatus = own ? '4' : isOver ? '2' : isAnnounced(date) ? '5' : useNum >= PLACES ? '3' : '1'
    return {
      reservationId: reservationIdOf(scenicId)!,
      reservationSessionId,
      sessionStatus,
      beginTime,
      endTime,
      useNum,
      limitNum: PLACES,
      maxPersonNum: companions,
      reservationRecordId: own?.id,
    }
  })
}
