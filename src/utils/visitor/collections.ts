import { emit, useEvent } from '@/kit/events'
import { useCovered } from '@/kit/page'
import { $http } from '../requests/http'

declare module '@/kit/events' {
  interface AppEvents {
    /** The visitor has collected something, or removed it. The change may be there even if the request has failed. */
    collected: []
  }
}

/**
 * Reloads a list of what the visitor has collected if they return to it before their last change has reached the back
 * end. The list also has to reload whenever its page is shown.
 */
export function onCollected(reload: () => unknown): void {
  const covered = useCovered()
  useEvent('collected', () => void (covered.value || reload()))
}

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

type Mark = [kind: keyof typeof kinds | number, sourceId: string | undefined, status: 0 | 1]
const send = (action: 'collect' | 'like', [kind, sourceId, status]: Mark) =>
  $http.ask(`/collection/${action}`, { type: kinds[kind as keyof typeof kinds] ?? kind, sourceId, status })

/** Collects the content (1), or removes it from the collection (0). `kind` may also be a number of the back end's. */
export const collect = (...mark: Mark) => send('collect', mark).finally(() => emit('collected'))

/** Likes the content (1), or takes the like back (0). */
export const like = (...mark: Mark) => send('like', mark)
