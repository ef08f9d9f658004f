import { settings } from '@/settings'
import type { PhoneLocation } from '@/store'
import { $http, SUCCESS } from '@/utils/requests/http'
import type { Page } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'
import type { ScenicRecord } from './records'

/** Requests that several pages of a scenic area share. */

/** A link of the operator's content: see `routeDrop`. */
interface ContentLink {
  type?: string | null
  sourceId?: string | null
}

/** Something that the area offers its visitors, such as a guide or lockers. */
export interface ScenicApplication extends ContentLink {
  name: string
  filePath: string
}

/** A scenic area's own notice, which has a `title` and `content`, or news of the city, which has a `name`. */
export interface ScenicNotice {
  title?: string
  name?: string
  /** HTML. */
  content?: string
  noticeId?: string
  id?: string
}

/** A sight in a scenic area. */
export interface Spot {
  id: string
  name: string
  image?: string | null
  spotType?: string | number
  /** Metres. */
  distance?: number | null
  /** The voice guide, once for each language. */
  voiceList?: { name: string; url: string }[] | null
}

export type Position = Partial<PhoneLocation>

/** A position for the back end: empty strings if it is unknown. */
export const coordinates = ({ latitude, longitude }: Position) => ({
  latitude: latitude ?? '',
  longitude: longitude ?? '',
})

/** `undefined` if the back end has no data about the area. Rejects if it refuses, after telling the visitor why. */
export async function fetchScenic(id: string, position?: Position): Promise<ScenicRecord | undefined> {
  const { errorCode, data } = await $http.post<ScenicRecord>('/scenic/queryForDetail', {
    id,
    ...(position && coordinates(position)),
  })
  return errorCode === SUCCESS && data ? data : undefined
}

/** Loads the id of the scenic area at a position, if there is one. */
export async function fetchAreaAt({ latitude, longitude }: Position): Promise<string | undefined> {
  const area = await $http.ask<{ scenic_id: string | number }>(
    '/scenic/queryScenicBoundary',
    { latitude, longitude },
    { custom: { hideToast: true } },
  )
  return area ? String(area.scenic_id) : undefined
}

export async function fetchApplications(scenicId: string): Promise<ScenicApplication[]> {
  const path = `${settings.TQV_API}/app/scenic-application/queryForPage`
  return listOf(await $http.ask<Page<ScenicApplication>>(path, { scenicId, pageSize: 999 }))
}

/** Loads the area's notices. Without an area, the news of a city. */
export async function fetchNotices(
  scenicId: string | undefined,
  areaCode: string | undefined,
): Promise<ScenicNotice[]> {
  if (scenicId) {
    const query = { status: 1, limit: 9, scenicId }
    return listOf(await $http.ask<ScenicNotice[]>(`${settings.TQV_API}/scenic/notice/latestList`, query))
  }
  const query = { pageNo: 1, pageSize: 9, status: 1, effect: true, areaCode }
  return listOf(await $http.ask<Page<ScenicNotice>>('/news-info/queryForPage', query))
}

export async function fetchNotice(noticeId: string): Promise<ScenicNotice | null | undefined> {
  const response = await $http.get<ScenicNotice>(`${settings.TQV_API}/scenic/notice/${encodeURIComponent(noticeId)}`)
  // `$http` doesn't reject if a refusal has no message.
  if (response.errorCode !== SUCCESS) throw response
  return response.data
}
