import { destinationTime, serverNow } from '@/utils/dates'
import * as payment from '@/utils/orders/payment'
import { textOf } from '@/utils/requests/oddAnswers'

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
  /** How many minutes the car may still stay after the payment. */
  paidFreeTime: number
  /** 1: can be paid now. */
  thirdStatus: number
}

type Fee = ParkingFee | null | undefined

const MINUTE_MS = 60_000

/** How long ago a fee was paid. `undefined` if it is unpaid, 0 if the time of the payment is unknown. */
function paidAgoMs(fee: Fee): number | undefined {
  const paidAt = destinationTime(textOf(fee?.payTime))
  if (paidAt) return Math.max(0, serverNow() - paidAt)
  return Number(fee?.status) === 5 ? 0 : undefined
}

/** How much longer a car may stay after its fee was paid. */
export function leaveMs(fee: Fee): number {
  const ago = paidAgoMs(fee)
  return ago === undefined ? 0 : Math.max(0, (Number(fee!.paidFreeTime) || 0) * MINUTE_MS - ago)
}

/** Whether the fee shows a recent payment. An older one was for an earlier parking time. */
function hasArrived(fee: Fee): boolean {
  const ago = paidAgoMs(fee)
  return ago !== undefined && ago <= payment.BOOKING_MS
}

/** Whether the visitor has paid, but the car park doesn't know it yet. */
export const isBeingBooked = (fee: Fee): boolean =>
  Boolean(fee && payment.isBeingBooked(fee.orderId)) && !hasArrived(fee)

/** Whether the visitor may have paid in another app, but the car park doesn't know it yet. */
export const mayBePaid = (fee: Fee): boolean => Boolean(fee && payment.mayBePaid(fee.orderId)) && !hasArrived(fee)

/** Whether there is nothing to pay now, because the fee has been paid. */
export const isSettled = (fee: Fee): boolean => leaveMs(fee) > 0 || isBeingBooked(fee)

export const isDue = (fee: Fee): boolean => Number(fee?.thirdStatus) === 1 && !isSettled(fee)

/** Formats minutes as "1天1小时5分钟". Returns `''` for 0. */
export function stayText(minutes: number): string {
  const parts = [
    [Math.floor(minutes / 1440), '天'],
    [Math.floor((minutes % 1440) / 60), '小时'],
    [minutes % 60, '分钟'],
  ] as const
  return parts.map(([count, unit]) => (count ? `${count}${unit}` : '')).join('')
}
