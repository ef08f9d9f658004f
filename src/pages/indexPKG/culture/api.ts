import { $http } from '@/utils/requests/http'
import type { Page } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'
import type { PageQuery } from '@/utils/requests/usePagedList'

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
  /** Whether the back end has found an introduction for the area. */
  locateOn?: boolean | null
  cultureIntroductions?: CultureIntroduction[] | null
  /** The index of that introduction in the list. */
  currentIndex?: number | null
}

/** The code of cultural content in likes and collections. */
export const CULTURE = 5

/** `undefined` if the area has none. */
export async function fetchIntroduction(areaCode: string): Promise<CultureIntroduction | undefined> {
  const found = await $http.ask<Introductions>('/culture-introduction/queryForList', { areaCode })
  return found?.locateOn ? (found.cultureIntroductions?.[found.currentIndex ?? -1] ?? undefined) : undefined
}

export const fetchLabels = async (areaCode: string) =>
  listOf(await $http.ask<CultureLabel[]>('/culture-label/queryForList', { areaCode }))

export const fetchStories = ({ pageNo, pageSize }: PageQuery, labelId: string) =>
  // "Lable" is the back end's spelling.
  $http.load<Page<CultureStory>>('/culture-content/queryForPage', { pageNo, pageSize, lableId: labelId })
