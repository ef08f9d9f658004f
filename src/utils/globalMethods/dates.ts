import dayjs from 'dayjs'
import duration from 'dayjs/plugin/duration'
import isSameOrAfter from 'dayjs/plugin/isSameOrAfter'

dayjs.extend(duration)
dayjs.extend(isSameOrAfter)

/** The date library: of a date, or of now. */
export const $dateLibrary = dayjs
