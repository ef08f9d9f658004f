import type { ScenicCulture, ScenicVideo } from '@/pages/scenicPKG/detail/api'
import { settings } from '@/settings'
import { $http } from '@/utils/http'
import { listOf } from '@/utils/oddAnswers'

/** All stories and all videos of a scenic area, of which its page shows the first few. */

export const fetchStories = async (scenicId: string) =>
  listOf(await $http.ask<ScenicCulture[]>(`${settings.TQV_API}/scenic/culture/queryForList`, { scenicId }))

export const fetchVideos = async (scenicId: string) =>
  listOf(await $http.ask<ScenicVideo[]>(`${settings.TQV_API}/scenic/video/queryForList`, { scenicId }))

/** How the page of a story finds it. */
export const storyQuery = ({ id }: ScenicCulture) => ({
  nameKey: 'name',
  contentKey: 'content',
  detailId: id,
  url: `${settings.TQV_API}/scenic/culture/queryForDetail`,
})
