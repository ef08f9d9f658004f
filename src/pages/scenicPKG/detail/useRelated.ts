import { inject, watch } from 'vue'
import type { InjectionKey } from 'vue'
import { useRequest } from '@/utils/requests/useRequest'
import type { RelationIds } from '../records'

/** Called when a tab's records have loaded or failed to load, as the rest of the page waits for the first tab. */
export const relatedArrived: InjectionKey<() => void> = Symbol('related arrived')

/**
 * Loads the records of a tab's label, and reloads them whenever the page passes the ids again. The old ones stay on the
 * screen in the meantime, unless they belong to another label.
 */
export function useRelated<T>(relationIds: () => RelationIds, fetch: (ids: RelationIds) => Promise<T[]>) {
  const { data: list, error, loading, load, clear } = useRequest(() => fetch(relationIds()))
  const arrived = inject(relatedArrived, () => {})
  watch(
    relationIds,
    (ids, before) => {
      if (before && ids.join() !== before.join()) clear()
      void load().then(arrived)
    },
    { immediate: true },
  )
  return { list, error, loading, load }
}
