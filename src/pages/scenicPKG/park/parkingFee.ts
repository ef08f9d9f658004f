import { destinationTime, serverNow } from '@/utils/dates'
import { textOf } from '@/utils/oddAnswers'
import { BOOKING_MS, isBeingBooked, mayBePaid } from '@/utils/payment'

export interface ParkingFee {
  orderId: string
  plate: string
  inTime: string
  /** The end of the time that is charged. */
  getTime: string
  /** In minutes. */
  stopTimeTotal: number
  /** In yuan. */
  payCharge: number | string
  /** 5: paid. */
  status: number
  payTime?: string | null
  /** How many minutes the car may take to leave once the fee is paid. */
  paidFreeTime: number
  /** 1: can be paid now. */
  thirdStatus: number
}

type Fee = ParkingFee | null | undefined

const MINUTE_MS = 60_000

/** How long ago a fee was paid. Undefined for an unpaid one; 0 while nobody knows when. */
function paidAgoMs(fee: Fee): number | undefined {
  const paidAt = destinationTime(textOf(fee?.payTime))
  if (paidAt) return Math.max(0, serverNow() - paidAt)
  return Number(fee?.status) === 5 ? 0 : undefined
}

/** How long a car whose fee is paid may still take to leave. */
export function leaveMs(fee: Fee): number {
  const ago = paidAgoMs(fee)
  return ago === undefined ? 0 : Math.max(0, (Number(fee!.paidFreeTime) || 0) * MINUTE_MS - ago)
}

/** A payment that the fee itself tells of. An older one was for the time before. */
function hasArrived(fee: Fee): boolean {
  const ago = paidAgoMs(fee)
  return ago !== undefined && ago <= BOOKING_MS
}

/** The visitor has paid, but the lot hasn't heard of it yet. */
export const isPending = (fee: Fee): boolean => Boolean(fee && isBeingBooked(fee.orderId)) && !hasArrived(fee)

/** Perhaps they have, in another app. */
export const mayBePending = (fee: Fee): boolean => Boolean(fee && mayBePaid(fee.orderId)) && !hasArrived(fee)

/** There is nothing to be paid now: it has been. */
export const isSettled = (fee: Fee): boolean => leaveMs(fee) > 0 || isPending(fee)

export const isDue = (fee: Fee): boolean => Number(fee?.thirdStatus) === 1 && !isSettled(fee)

/** "1天1小时5分钟"; empty for no time at all. */
export function stayText(minutes: number): string {
  const parts = [
    [Math.floor(minutes / 1440), '天'],
    [Math.floor((minutes % 1440) / 60), '小时'],
    [minutes % 60, '分钟'],
  ] as const
  return parts.map(([count, unit]) => (count ? `${count}${unit}` : '')).join('')
}
