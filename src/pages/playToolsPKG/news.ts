import type { NewsItem } from '@/components/news'
import { $http } from '@/utils/http'
import type { Page } from '@/utils/http'
import type { PageQuery } from '@/utils/usePagedList'

/** The destination's news and those of its brand, which the back end keeps apart. */
export type NewsKind = 'dynamics' | 'VelmoraNews'

export interface News extends NewsItem {
  /** The portrait of who has published it. */
  logo?: string | null
  /** HTML. */
  content?: string | null
  /** In its place stands a block of widgets, which has this id. */
  plexa?: boolean | null
  plexaId?: string | null
}

/** Without an area code those of all areas. */
export const fetchNews = (kind: NewsKind, { pageNo, pageSize }: PageQuery, areaCode?: string) =>
  $http.ask<Page<NewsItem>>(`/${kind}/queryForPage`, { status: 1, pageSize, pageNo, areaCode })

export const fetchNewsDetail = async (kind: NewsKind, id: string) =>
  (await $http.ask<News>(`/${kind}/queryForDetail`, { id })) ?? null
