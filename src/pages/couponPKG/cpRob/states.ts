import { destinationTime } from '@/utils/dates'

/** 2: not begun, 1: running, 0: over. */
export type Timing = 0 | 1 | 2
/** 0: sold out, 1: can be grabbed, 2: grabbed, 3: not known yet. */
export type Stock = number

/** The grab button: its text, and whether a tap does something. */
export function grabButton(cpState: Timing, cpStatus: Stock): { label: string; active: boolean } {
  const active = cpState === 1 && cpStatus === 1
  if (cpState === 0) return { label: '本期活动已结束', active }
  if (cpStatus === 3 || active) return { label: '抢券', active }
  if (cpState === 2) return { label: '尚未开始', active }
  return { label: cpStatus === 0 ? '券已抢完' : '券已抢到', active }
}

/** Whether the phone's clock is wrong by more than a minute, whatever its time zone. False if the time is malformed. */
export const isClockWrong = (serviceTime: string | null | undefined): boolean =>
  Math.abs(destinationTime(serviceTime ?? '') - Date.now()) > 60_000
