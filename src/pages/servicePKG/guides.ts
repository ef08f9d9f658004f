import { fetchDictionary } from '@/utils/forms/dictionary'
import { $http } from '@/utils/requests/http'
import type { Page } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'
import type { PageQuery } from '@/utils/requests/usePagedList'

/** A tour guide in the destination's directory. */
export interface GuideProfile {
  id: string
  image?: string | null
  name: string
  /** 0 male, 1 female. */
  sex?: number | string | null
  /** The code of an age group. `fetchGuide` replaces it with the group's name. */
  age?: number | string | null
  guideTag?: { name: string }[] | null
  briefIntroduction?: string | null
  /** HTML. */
  introduce?: string | null
  currentUserLike?: boolean | number | null
  popularityValue?: number | null
  browseTimes?: number | null
  collectionNum?: number | null
  currentUserCollection?: boolean | number | null
  phone?: string | null
}

/** `cityCode`: an area's code, empty for all of them. */
export const fetchGuides = ({ pageNo, pageSize, cityCode }: Omit<PageQuery, 'firstResult'> & { cityCode: string }) =>
  $http.load<Page<GuideProfile>>('/guide/queryForPage', { pageNo, pageSize, cityCode, status: 1 })

export const fetchGuideRecord = (id: string) => $http.load<GuideProfile>('/guide/queryForDetail', { id })

/** Loads a guide for their own page. If the names of the age groups can't be loaded, `age` stays a code. */
export async function fetchGuide(id: string): Promise<GuideProfile> {
  const [guide, bands] = await Promise.all([fetchGuideRecord(id), fetchDictionary('guide_age').catch(() => [])])
  const band = bands.find(({ dataValue }) => `${dataValue}` === `${guide.age}`)
  return { ...guide, age: band?.dataName ?? guide.age }
}

export const tagsOf = ({ guideTag }: GuideProfile): string[] => listOf(guideTag).flatMap(({ name }) => name || [])
