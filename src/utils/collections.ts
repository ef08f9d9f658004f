import { $http } from './http'

/** What visitors like, and keep to find it again. The back end numbers the kinds of content. */
const kinds = { guide: 2, scenic: 4, product: 10, news: 13 }

/** Whether the visitor has collected it. Nobody is told where that can't be learned. */
export async function fetchCollected(sourceId: string): Promise<boolean> {
  const answer = await $http.ask<{ currentUserCollection?: boolean | null }>(
    '/collection/queryCollectionLikeBySourceId',
    { sourceId },
    { custom: { hideToast: true } },
  )
  return Boolean(answer?.currentUserCollection)
}

/** Collects it (1), or takes it out again (0). */
export const collect = (kind: keyof typeof kinds, sourceId: string, status: 0 | 1) =>
  $http.ask('/collection/collect', { type: kinds[kind], sourceId, status })

/** Likes it (1), or takes that back (0). */
export const like = (kind: keyof typeof kinds, sourceId: string, status: 0 | 1) =>
  $http.ask('/collection/like', { type: kinds[kind], sourceId, status })
