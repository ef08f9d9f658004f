import dayjs from 'dayjs'
import duration from 'dayjs/plugin/duration'
import isSameOrAfter from 'dayjs/plugin/isSameOrAfter'

dayjs.extend(duration)
dayjs.extend(isSameOrAfter)

/** The date library. Called without a date, it takes the current time. */
export const $dateLibrary = dayjs
