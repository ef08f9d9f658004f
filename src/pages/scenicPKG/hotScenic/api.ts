import { useStore } from '@/store'
import { $fmtMxScenic } from '@/utils/globalMethods/scenic'
import { $http } from '@/utils/requests/http'
import type { Page } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'
import type { PageQuery } from '@/utils/requests/usePagedList'
import { coordinates } from '../api'
import type { Position } from '../api'
import type { ScenicRecord } from '../records'

/** A scenic area that is recommended to everybody. */
export interface FeaturedScenic {
  id: string
  name: string
  scenicCoverPath?: string | null
  /** "01" to "05"; "00" is none. */
  scenicLevel?: string | null
  areaTag?: string[] | null
  /** Metres. */
  distance?: number | null
  detailArea?: string | null
}

export interface HotGroup {
  name: string
  scenicEntities?: FeaturedScenic[] | null
}

export async function fetchHotGroups({ latitude, longitude }: Position): Promise<HotGroup[]> {
  const query = { pageSize: 3, status: 1, latitude, longitude }
  return listOf(await $http.ask<HotGroup[]>('/corlorLine/queryForHotList', query))
}

export type ListedScenic = ScenicRecord & {
  /** 1: closed for the time being. */
  closed?: 0 | 1 | null
}

export interface ScenicFilter {
  /** Empty for the whole destination. */
  areaId: string
  nearestFirst: boolean
  position: Position
}

export async function fetchScenicAreas(
  { pageNo, pageSize }: PageQuery,
  { areaId, nearestFirst, position }: ScenicFilter,
): Promise<Page<ListedScenic>> {
  const { latitude, longitude } = coordinates(position)
  const page = await $http.load<Page<ListedScenic>>('/scenic/queryForPage', {
    status: 1,
    pageNo,
    pageSize,
    areaId,
    latitude,
    longitude,
    currentLatitude: latitude,
    currentLongitude: longitude,
    boundaryStatus: useStore().city.boundaryStatus,
    isMarlixCloud: true,
    ...(nearestFirst ? { orderByItems: [{ asc: true, column: 'distance' }] } : { isTicketOrder: 1 }),
  })
  return { ...page, records: listOf(page).map($fmtMxScenic) }
}

export async function searchScenicAreas(name: string): Promise<ListedScenic[]> {
  const orderByItems = ['scenic_level', 'hot_rate'].map((column) => ({ column, asc: false }))
  const query = { pageSize: 20, status: 1, isMarlixCloud: true, name, orderByItems }
  return listOf(await $http.load<Page<ListedScenic>>('/scenic/queryForPage', query))
}
