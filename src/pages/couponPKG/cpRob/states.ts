import { destinationTime } from '@/utils/dates'

/** Whether an activity has begun. */
export const timings = { OVER: 0, RUNNING: 1, AHEAD: 2 } as const
export type Timing = (typeof timings)[keyof typeof timings]

/** Whether the visitor can still grab a coupon: its `cpStatus`, which is UNKNOWN until it has loaded. */
export const stocks = { SOLD_OUT: 0, AVAILABLE: 1, GRABBED: 2, UNKNOWN: 3 } as const

/** The grab button: its text, and whether a tap does something. */
export function grabButton(cpState: Timing, cpStatus: number): { label: string; active: boolean } {
  const active = cpState === timings.RUNNING && cpStatus === stocks.AVAILABLE
  if (cpState === timings.OVER) return { label: '本期活动已结束', active }
  if (cpStatus === stocks.UNKNOWN || active) return { label: '抢券', active }
  if (cpState === timings.AHEAD) return { label: '尚未开始', active }
  return { label: cpStatus === stocks.SOLD_OUT ? '券已抢完' : '券已抢到', active }
}

/** Whether the phone's clock is wrong by more than a minute, whatever its time zone. False if the time is malformed. */
export const isClockWrong = (serviceTime: string | null | undefined): boolean =>
  Math.abs(destinationTime(serviceTime ?? '') - Date.now()) > 60_000
