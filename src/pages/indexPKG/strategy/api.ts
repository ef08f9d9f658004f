import type { Strategy } from '@/components/cards/strategies'
import { $http } from '@/utils/requests/http'
import type { Page } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'
import type { PageQuery } from '@/utils/requests/usePagedList'

/** Travel guides, written by editors and by visitors. */

export interface StrategyClass {
  id: string
  name: string
  img?: string | null
}

export interface StrategyDetail extends Strategy {
  /** 0: the guide is no longer shown. */
  status?: number | string | null
  /** The areas that the guide is about. */
  places?: { placeCode: string }[] | null
  img?: string[] | null
  /** HTML. */
  detailProfile?: string | null
  /** If set, the block of widgets with the id `plexaId` is shown instead of `detailProfile`. */
  plexa?: boolean | null
  plexaId?: string | null
  collectionNum?: number | null
  collected?: boolean | null
}

/** Other content that the editors have linked to a guide: the ids of one kind. */
export interface RelatedGroup {
  resourceType: number | string
  resourceIds?: string[] | null
}

/** The back end uses this string unchanged. */
const orderBy = 'a.thumbs_up_num desc'
const shown = { status: 1, orderBy }

export const fetchClasses = async () =>
  listOf(await $http.ask<StrategyClass[]>('/strategy-classify/queryForList', { status: 1, pageSize: 3 }))

export const fetchStrategies = (
  { pageNo, pageSize }: PageQuery,
  of: { placeId: string } | { scenicId: string; areaCode: string | null; excludeIds: string[] },
) => $http.load<Page<Strategy>>('/strategy/queryForPage', { pageNo, pageSize, ...shown, ...of })

export const fetchStrategiesOfClass = ({ pageNo, pageSize }: PageQuery, classId: string) =>
  $http.load<Page<Strategy>>('/strategy-classify/queryForPage', { pageNo, pageSize, ...shown, classId })

export const searchStrategies = async (name: string) =>
  listOf(await $http.ask<Strategy[]>('/strategy/queryForList', { name, status: 1 }))

/** `null` if there is no such guide, or if it is no longer shown. */
export async function fetchStrategy(id: string): Promise<StrategyDetail | null> {
  const strategy = await $http.ask<StrategyDetail>('/strategy/queryForDetail', { id })
  return !strategy || `${strategy.status}` === '0' ? null : strategy
}

export const fetchRelated = async (id: string) =>
  listOf(await $http.ask<RelatedGroup[]>('/recommend-content/queryRecommend', { recommendId: id, recommendType: 0 }))
