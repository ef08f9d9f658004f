import { textOf } from '@/utils/requests/oddAnswers'
import { sessionStates } from './records'
import type { ReservationRecord, ReservationSession, ReservationType } from './records'

/** Translates the codes of the reservation service for visitors. */

interface SessionState {
  label: string
  color: string
}

const GREY = '#bdc0ce'
export const FREE_GROUND = 'linear-gradient(135deg, #75d266, #02b083)'
export const BLOCKED_GROUND = GREY

const sessionButtons = new Map<string, SessionState>([
  [sessionStates.FREE, { label: '可预约', color: FREE_GROUND }],
  [sessionStates.OVER, { label: '已过期', color: GREY }],
  [sessionStates.FULL, { label: '已约满', color: GREY }],
  [sessionStates.OWN, { label: '已预约', color: '#FF9900' }],
  [sessionStates.ANNOUNCED, { label: '预约', color: GREY }],
])

/** The label and colour of a time slot's button. */
export const sessionState = ({ sessionStatus }: Pick<ReservationSession, 'sessionStatus'>): SessionState =>
  sessionButtons.get(`${sessionStatus}`) ?? { label: '', color: '' }

const crowds = [
  { above: 0.8, text: '爆满', picture: '/scenic/status-full.png', color: '#FF4616' },
  { above: 0.5, text: '拥挤', picture: '/scenic/status-crowd.png', color: '#FF9500' },
]
const noCrowd = { text: '空闲', picture: '/scenic/status-free.png', color: '#22B938' }

/** How crowded a time slot is. One without any places counts as full once somebody reserves it. */
export const crowdLevel = ({ useNum, limitNum }: Pick<ReservationSession, 'useNum' | 'limitNum'>) =>
  crowds.find(({ above }) => useNum / limitNum > above) ?? noCrowd

const reservationStatusTable = [
  { statusCode: -1, color: '#FFA600', text: '未到入园时间' },
  { statusCode: 0, color: '#0C51CC', text: '等待进入景区' },
  { statusCode: 1, color: '#1d8cff', text: '已入园' },
  { statusCode: 2, color: '#A2A3A2', text: '已取消预约' },
  { statusCode: 3, color: '#E01414', text: '已过期' },
  { statusCode: 4, color: '#A2A3A2', text: '行程已结束' },
]

/** The state of a reservation, or `undefined` if the app doesn't know it. */
export function reservationStatus({ recordStatus }: Pick<ReservationRecord, 'recordStatus'>) {
  const code = textOf(recordStatus)
  return reservationStatusTable.find(({ statusCode }) => code && statusCode === Number(code))
}

/** Whether a reservation is still unused: the visitor can enter with it, or cancel it. */
export const isOpen = (record: Pick<ReservationRecord, 'recordStatus'>): boolean =>
  (reservationStatus(record)?.statusCode ?? 1) < 1

/** Whether only visitors with a reservation can buy tickets. */
export const needsReservation = ({ reservationType }: { reservationType?: ReservationType }): boolean =>
  Number(reservationType) === 3
