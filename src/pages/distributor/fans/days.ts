import { addDays, addMonths, destinationDate } from '@/utils/dates'
import type { Period } from './api'

/** The first and last day of a period, as "YYYY-MM-DD". Both are empty for all time. */
export interface Days {
  first: string
  last: string
  /** The name of the preset, if the period is one. */
  name?: string
}

export const allTime: Days = { first: '', last: '' }

/** Returns the presets for today, in the destination's time zone. */
export function presets(): Required<Days>[] {
  const today = destinationDate()
  const yesterday = addDays(today, -1)
  const month = `${today.slice(0, 7)}-01`
  return [
    { name: '昨天', first: yesterday, last: yesterday },
    { name: '今天', first: today, last: today },
    { name: '本月', first: month, last: addDays(addMonths(month, 1), -1) },
  ]
}

export const periodOf = ({ first, last }: Days): Period => ({
  beginDate: first && `${first}T00:00:00`,
  endDate: last && `${last}T23:59:59`,
})
