import { addDays, destinationDate } from '@/utils/dates'
import type { Phase } from '../clock'
import type { FlashEntry, FlashSlot } from '../records'

/** How far a slot of a flash sale is, in the vendor's time. */
export interface SlotState {
  phase: Phase
  /** Until it begins or ends, in ms. */
  left: number
  /** For how long the vendor should have turned it already; negative until then. */
  late: number
}

/** The vendor decides when a slot begins; until it has done so, a slot whose time has come still waits. */
export function slotState({ status, startTimeLong, endTimeLong }: FlashSlot, now: number): SlotState {
  const [start, end] = [Number(startTimeLong), Number(endTimeLong)]
  if (`${status}` === '2') return { phase: 'before', left: Math.max(0, start - now), late: now - start }
  if (`${status}` === '1' && now < end) return { phase: 'running', left: end - now, late: now - end }
  return { phase: 'over', left: 0, late: `${status}` === '1' ? now - end : -1 }
}

export function soldShare({ purchased, number }: FlashEntry): string {
  const [sold, left] = [Math.max(0, Number(purchased) || 0), Math.max(0, Number(number) || 0)]
  return sold + left ? `${Math.round((sold / (sold + left)) * 100)}%` : '100%'
}

export const isSoldOut = ({ number }: FlashEntry): boolean => number != null && Number(number) <= 0

/** When goods are sold: "明天10:00". */
export function startText({ startTimeLong, startTimeNew }: FlashEntry, now: number): string {
  const today = destinationDate(now)
  const day = Number(startTimeLong) ? destinationDate(Number(startTimeLong)) : today
  const name = { [addDays(today, 1)]: '明天', [addDays(today, 2)]: '后天' }[day] ?? ''
  return `${name}${startTimeNew ?? ''}`
}
