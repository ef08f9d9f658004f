import { mxGet } from '@/utils/marlix/client'
import { listOf, textOf } from '@/utils/requests/oddAnswers'
import { Refusal } from '@/utils/requests/tellFailure'
import type { PageQuery } from '@/utils/requests/usePagedList'
import { identity, isAccepted } from '../api'
import type { Distributor, Result } from '../api'
import type { Choice } from './choices'

/** A distributor's place in the ranking. */
export interface Ranked {
  /** From 1; 0 or missing if the distributor isn't ranked. */
  totalOrder?: number | null
  /** In yuan or in points. */
  sum?: number | string | null
  nickName?: string | null
  logoUrl?: string | null
  hotelName?: string | null
  depName?: string | null
}

export type RankingResponse = Result<Ranked, Ranked>

/** Loads a page of a ranking, the best first, and the visitor's own place in it. */
export async function fetchRanking(
  { id, hotelCode }: Partial<Distributor>,
  { type, period, queryType }: Choice,
  { firstResult, pageSize }: PageQuery,
): Promise<{ datas: Ranked[]; totalRows: number; own: Ranked }> {
  const response = await mxGet<RankingResponse | null>('/api/distribution/distributionRank.json', {
    requestType: 'ajax',
    currentPage: firstResult,
    firstResult,
    pageSize: `${pageSize}`,
    distributorId: id,
    ...identity,
    hotelCode: hotelCode || 0,
    queryType,
    type,
    period,
  })
  if (!isAccepted(response)) throw new Refusal(textOf(response?.resultMessage) || '加载失败，请稍后重试')
  return {
    datas: listOf(response?.resultInfos),
    totalRows: Number(response?.totalRows) || 0,
    own: response?.resultInfo ?? {},
  }
}

/** Loads the mode of the rewards for fans: "Point", or anything else for money. */
export async function fetchFansMode(): Promise<string> {
  const response = await mxGet<Result<{ commissionsMode?: string | null }> | null>(
    '/api/distribution/getEnableFansCmsRule',
    identity,
  )
  return isAccepted(response) ? textOf(response?.resultInfo?.commissionsMode) : ''
}
