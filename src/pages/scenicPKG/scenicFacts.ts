import { partsOf } from '@/utils/requests/oddAnswers'
import type { ScenicRecord } from './records'

/** Texts and numbers that the pages show of a scenic record. */

/** Whether the area is no longer operated. */
export const isStopped = ({ status }: Partial<ScenicRecord>): boolean => Number(status) === 0

/** How many "A" an area has, from its "01" to "05"; `undefined` if it has none. */
export function scenicLevel(level: string | null | undefined): number | undefined {
  const number = parseInt(level ?? '', 10)
  return number > 0 && number <= 5 ? number : undefined
}

/** When the area is open, or '' if its season is unknown. */
export function openingText(scenic: Partial<ScenicRecord>): string {
  const { openStartMonth, openEndMonth, openStartTime, openEndTime } = scenic
  if (!openStartMonth) return ''
  const allYear = String(openStartMonth) === String(openEndMonth)
  return (allYear ? '全年开放 ' : '') + [openStartTime, openEndTime].filter(Boolean).join('~')
}

export const phonesOf = (telephone: string | null | undefined): string[] => partsOf(telephone)

/** Converts plain text with line breaks to HTML. */
export const withBreaks = (text: string): string => `<div>${text.replace(/\r?\n/g, '<br>')}</div>`
