import { addDays, destinationDate } from '@/utils/dates'
import type { Phase } from '../clock'
import type { FlashEntry, FlashSlot } from '../records'

/** The state of a slot in a flash sale, by the vendor's time. */
export interface SlotState {
  phase: Phase
  /** The time until it begins or ends, in ms. */
  left: number
  /** For how long the vendor's switch to the next phase has been overdue, in ms. Negative before that. */
  late: number
}

/**
 * Returns the state of a slot. The vendor decides when it begins. Until then it counts as waiting, even if its start
 * time has passed.
 */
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

/** Describes when goods are sold, such as "明天10:00". */
export function startText({ startTimeLong, startTimeNew }: FlashEntry, now: number): string {
  const today = destinationDate(now)
  const day = Number(startTimeLong) ? destinationDate(Number(startTimeLong)) : today
  const name = { [addDays(today, 1)]: '明天', [addDays(today, 2)]: '后天' }[day] ?? ''
  return `${name}${startTimeNew ?? ''}`
}
