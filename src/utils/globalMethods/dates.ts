import dayjs from 'dayjs'
import duration from 'dayjs/plugin/duration'
import isSameOrAfter from 'dayjs/plugin/isSameOrAfter'

dayjs.extend(duration)
dayjs.extend(isSameOrAfter)

/**
 * The date library. It computes in the phone's time zone, so the app itself doesn't use it: `@/utils/dates` computes in
 * the destination's.
 */
export const $dateLibrary = dayjs
