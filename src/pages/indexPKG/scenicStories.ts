import type { ScenicCulture, ScenicVideo } from '@/pages/scenicPKG/detail/api'
import { settings } from '@/settings'
import { $http } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'

/** All stories and videos of a scenic area. The area's page shows the first few. */

export const fetchStories = async (scenicId: string) =>
  listOf(await $http.ask<ScenicCulture[]>(`${settings.TQV_API}/scenic/culture/queryForList`, { scenicId }))

export const fetchVideos = async (scenicId: string) =>
  listOf(await $http.ask<ScenicVideo[]>(`${settings.TQV_API}/scenic/video/queryForList`, { scenicId }))

/** The query with which the page of a story loads it. */
export const storyQuery = ({ id }: ScenicCulture) => ({
  nameKey: 'name',
  contentKey: 'content',
  detailId: id,
  url: `${settings.TQV_API}/scenic/culture/queryForDetail`,
})
