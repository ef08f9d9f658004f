import { $http } from '@/utils/http'

/** Scenic areas that the operator has put together under a name. */

export interface LineScenic {
  id?: string | null
  name?: string | null
  scenicLevel?: number | string | null
  areaTag?: string[] | null
  openStartMonth?: number | string | null
  openEndMonth?: number | string | null
  openStartTime?: string | null
  openEndTime?: string | null
  /** The place to which it belongs, and where it is there. */
  blongPlace?: string | null
  detailArea?: string | null
  imageList?: string[] | null
  description?: string | null
}

export interface ColourLine {
  name?: string | null
  img?: string | null
  scenicEntities?: LineScenic[] | null
}

/** Nothing where there is no such line. The back end spells it so. */
export const fetchColourLine = (id: string) => $http.ask<ColourLine>('/corlorLine/queryForDetail', { id })

/** One to five; nothing for whatever else a record says. */
export function levelOf({ scenicLevel }: LineScenic): number | undefined {
  const level = parseInt(`${scenicLevel}`, 10)
  return level > 0 && level <= 5 ? level : undefined
}

/** The months and the hours in which it is open. */
export function openTime({ openStartMonth, openEndMonth, openStartTime, openEndTime }: LineScenic): string {
  if (!openStartMonth || !openEndMonth) return ''
  const allYear = Number(openStartMonth) === Number(openEndMonth)
  const months = allYear ? '全年开放' : `${openStartMonth}月~${openEndMonth}月`
  return `${months} ${[openStartTime, openEndTime].filter(Boolean).join('~')}`
}
