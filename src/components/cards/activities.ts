import { destinationDate, destinationTime, serverNow } from '@/utils/dates'
import { textOf } from '@/utils/requests/oddAnswers'
import type { RecommendedActivity } from './records'

type Times = Pick<RecommendedActivity, 'startTime' | 'endTime'>

const dayOf = (time: unknown) => textOf(time).slice(0, 10)

/** Returns 0 if the activity is upcoming, 1 if it is under way, 2 if it is over. The last day counts in full. */
export function activityStatus({ startTime, endTime }: Times, now = serverNow()): 0 | 1 | 2 {
  if (now < destinationTime(textOf(startTime))) return 0
  return dayOf(endTime) && destinationDate(now) > dayOf(endTime) ? 2 : 1
}

/** Whether the activity takes place on this day ("YYYY-MM-DD"), at whatever hour. */
export const isOnDay = ({ startTime, endTime }: Times, day: string): boolean =>
  dayOf(startTime) <= day && day <= (dayOf(endTime) || dayOf(startTime))
