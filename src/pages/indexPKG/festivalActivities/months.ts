import { addMonths } from '@/utils/dates'

/** Months are given by their first day, "YYYY-MM-01". */
export const monthOf = (date: string) => `${date.slice(0, 7)}-01`

/** The months around `centre`, from ten before to ten after it. */
export const monthsAround = (centre: string): string[] =>
  Array.from({ length: 21 }, (_, index) => addMonths(centre, index - 10))
