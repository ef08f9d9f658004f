import { $http } from '@/utils/http'
import type { Page } from '@/utils/http'
import { listOf } from '@/utils/oddAnswers'
import type { PageQuery } from '@/utils/usePagedList'

/** The culture of the areas: an introduction of each, and stories under its labels. */

export interface CultureIntroduction {
  id: string
  areaName?: string | null
  img?: string[] | null
  /** A few words each. */
  tag?: string[] | null
  briefing?: string | null
}

export interface CultureLabel {
  id: string
  name: string
}

export interface CultureStory {
  id: string
  name?: string
  cover?: string | null
  liked?: boolean | number | null
  thumbsUpNum?: number | null
}

export interface Introductions {
  /** The back end has found one for the area. */
  locateOn?: boolean | null
  cultureIntroductions?: CultureIntroduction[] | null
  /** Where in the list it is. */
  currentIndex?: number | null
}

/** The kind of culture among the things that can be liked. */
export const CULTURE = 5

/** Nothing where the area has none. */
export async function fetchIntroduction(areaCode: string): Promise<CultureIntroduction | undefined> {
  const found = await $http.ask<Introductions>('/culture-introduction/queryForList', { areaCode })
  return found?.locateOn ? (found.cultureIntroductions?.[found.currentIndex ?? -1] ?? undefined) : undefined
}

export const fetchLabels = async (areaCode: string) =>
  listOf(await $http.ask<CultureLabel[]>('/culture-label/queryForList', { areaCode }))

export const fetchStories = ({ pageNo, pageSize }: PageQuery, labelId: string) =>
  // The back end spells it so.
  $http.load<Page<CultureStory>>('/culture-content/queryForPage', { pageNo, pageSize, lableId: labelId })

/** Numbers may come as texts. */
export const isLiked = ({ liked }: CultureStory) => Boolean(Number(liked))

export const likeStory = (sourceId: string, likes: boolean) =>
  $http.ask('/collection/like', { type: CULTURE, sourceId, status: likes ? 1 : 0 })
