import { inject, watch } from 'vue'
import type { InjectionKey } from 'vue'
import { useRequest } from '@/utils/useRequest'
import type { RelationIds } from '../records'

/** What waits for a tab's first answer: what is sold comes before everything else on the page. */
export const relatedArrived: InjectionKey<() => void> = Symbol('related arrived')

/**
 * What belongs to the label of a tab. It loads anew whenever the page hands over the ids again, and keeps what is on
 * the screen meanwhile, unless they are those of another label.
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
