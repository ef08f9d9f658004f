import type { NewsItem } from '@/components/cards/news'
import { $http } from '@/utils/requests/http'
import type { Page } from '@/utils/requests/http'
import type { PageQuery } from '@/utils/requests/usePagedList'

/** The news of the destination, or of its brand. The back end has a service for each. */
export type NewsKind = 'dynamics' | 'VelmoraNews'

export interface News extends NewsItem {
  /** The publisher's portrait. */
  logo?: string | null
  /** HTML. */
  content?: string | null
  /** If set, the block of widgets with the id `plexaId` is shown instead of `content`. */
  plexa?: boolean | null
  plexaId?: string | null
}

/** Loads the news of an area, or of all areas if there is no `areaCode`. */
export const fetchNews = (kind: NewsKind, { pageNo, pageSize }: PageQuery, areaCode?: string) =>
  $http.ask<Page<NewsItem>>(`/${kind}/queryForPage`, { status: 1, pageSize, pageNo, areaCode })

export const fetchNewsDetail = async (kind: NewsKind, id: string) =>
  (await $http.ask<News>(`/${kind}/queryForDetail`, { id })) ?? null
