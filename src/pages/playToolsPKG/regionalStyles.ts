import { $http } from '@/utils/requests/http'
import type { PageQuery } from '@/utils/requests/usePagedList'

/** Something that an area is known for, as the area itself presents it. */
export interface RegionalStyle {
  id: string
  name?: string | null
  slogan?: string | null
  cover?: string | null
  img?: (string | null)[] | null
  /** HTML. */
  introduction?: string | null
}

export async function fetchStyles({ pageNo, pageSize }: PageQuery, areaCode?: string) {
  const response = await $http.ask<{ records?: RegionalStyle[] | null; pageTotal?: number | null }>(
    '/districtStyle/queryForPage',
    { status: 1, pageSize, pageNo, areaCode },
  )
  return { records: response?.records, total: response?.pageTotal }
}

export const fetchStyle = async (id: string) =>
  (await $http.ask<RegionalStyle>('/districtStyle/queryForDetail', { id })) ?? null
