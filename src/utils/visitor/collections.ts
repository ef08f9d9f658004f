import { $http } from '../requests/http'

/** The kinds of content that visitors can like, or collect to find them again, with their numbers at the back end. */
const kinds = { guide: 2, scenic: 4, product: 10, news: 13 }

/** Whether the visitor has collected the content. Shows no message if the back end refuses. */
export async function fetchCollected(sourceId: string): Promise<boolean> {
  const response = await $http.ask<{ currentUserCollection?: boolean | null }>(
    '/collection/queryCollectionLikeBySourceId',
    { sourceId },
    { custom: { hideToast: true } },
  )
  return Boolean(response?.currentUserCollection)
}

/** Collects the content (1), or removes it from the collection (0). */
export const collect = (kind: keyof typeof kinds, sourceId: string, status: 0 | 1) =>
  $http.ask('/collection/collect', { type: kinds[kind], sourceId, status })

/** Likes the content (1), or takes the like back (0). */
export const like = (kind: keyof typeof kinds, sourceId: string, status: 0 | 1) =>
  $http.ask('/collection/like', { type: kinds[kind], sourceId, status })
