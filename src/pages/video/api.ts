import { $http } from '@/utils/requests/http'
import type { Page } from '@/utils/requests/http'
import type { PageQuery } from '@/utils/requests/usePagedList'

/** A video of the video tab. Only the operator publishes them: the videos of visitors are travel notes. */
export interface ShortVideo {
  id: string
  shortVideoUrl?: string | null
  upAvatar?: string | null
  upNickName?: string | null
  intro?: string | null
  /** 1: the visitor has collected or liked the video. Missing counts as 0. */
  collect?: 0 | 1 | null
  like?: 0 | 1 | null
  collectNum?: number | null
  likeNum?: number | null
}

export const fetchShortVideos = ({ pageNo, pageSize }: PageQuery) =>
  $http.ask<Page<ShortVideo>>('/short-video/queryForPage', { pageNo, pageSize })

/** Collects or likes a video (1), or undoes that (0). */
export const markShortVideo = (mark: 'collect' | 'like', id: string, status: 0 | 1) =>
  $http.ask(`/short-video/${mark}`, { id, status })
