import { $http } from '@/utils/requests/http'

/** Scenic areas that the operator has grouped under a name. */

export interface LineScenic {
  id?: string | null
  name?: string | null
  scenicLevel?: number | string | null
  areaTag?: string[] | null
  openStartMonth?: number | string | null
  openEndMonth?: number | string | null
  openStartTime?: string | null
  openEndTime?: string | null
  /** The place that the area belongs to, and its location there. */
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

/** `null` if there is no such line. "Corlor" is the back end's spelling. */
export const fetchColourLine = (id: string) => $http.ask<ColourLine>('/corlorLine/queryForDetail', { id })

/** A level from one to five. `undefined` for any other value. */
export function levelOf({ scenicLevel }: LineScenic): number | undefined {
  const level = parseInt(`${scenicLevel}`, 10)
  return level > 0 && level <= 5 ? level : undefined
}

/** The months and the hours in which the area is open. */
export function openTime({ openStartMonth, openEndMonth, openStartTime, openEndTime }: LineScenic): string {
  if (!openStartMonth || !openEndMonth) return ''
  const allYear = Number(openStartMonth) === Number(openEndMonth)
  const months = allYear ? '全年开放' : `${openStartMonth}月~${openEndMonth}月`
  return `${months} ${[openStartTime, openEndTime].filter(Boolean).join('~')}`
}
