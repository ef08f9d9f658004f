import { $http } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'
import type { LiveStream } from '../detail/api'

/** A live stream in the list of all areas. */
export interface ListedStream extends LiveStream {
  scenicId: string
  scenicName: string
  subTitle?: string | null
  /** 1: recommended. */
  recommend?: number | null
  /** Shown as it is. */
  liveStartTime?: string | null
  liveEndTime?: string | null
}

export interface StreamFilter {
  /** A part of the title. */
  appSearch: string
  /** Empty for all areas. */
  scenicId: string
}

/** Loads all streams at once. */
export const fetchStreams = async (filter?: StreamFilter): Promise<ListedStream[]> =>
  listOf(await $http.ask<ListedStream[]>('/app/video/queryForList', { ...filter, type: 1, status: 1 }))

export const fetchStream = (id: string) => $http.ask<ListedStream>('/app/video/queryById', { id })

export const hasBegun = ({ liveStatus }: LiveStream) => String(liveStatus) !== '0'

const statusTexts: Record<string, string> = { 0: '未开始', 1: '正在直播', 2: '回放' }
export const statusText = ({ liveStatus }: LiveStream) => statusTexts[liveStatus]
