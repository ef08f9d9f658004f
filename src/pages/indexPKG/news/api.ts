import type { NewsItem } from '@/components/cards/news'
import { plainText } from '@/utils/plainText'
import { $http } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'

/** News by type, and the texts above them. */

export interface NewsType {
  id: string
  /** Two of the names change the look of their list: see `list.vue`. */
  name: string
  image?: string | null
}

/** Loads the text above all news (2), or above the brand's news (3). */
export const fetchText = async (display: 2 | 3) =>
  plainText((await $http.ask<{ text?: string | null }>('/VelmoraNews/text/queryForText', { display }))?.text)

export const fetchTypes = async () => listOf(await $http.ask<NewsType[]>('/VelmoraNews/type/queryForList', {}))

/** All news of a type. */
export const fetchNews = async (id: string) =>
  listOf(await $http.ask<NewsItem[]>('/VelmoraNews/type/queryForDynamics', { id }))
