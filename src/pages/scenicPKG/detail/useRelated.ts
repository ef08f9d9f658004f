import { watch } from 'vue'
import { useRequest } from '@/utils/useRequest'
import type { RelationIds } from '../records'

/**
 * What belongs to the label of a tab. It loads anew whenever the page hands over the ids again, and keeps what is on
 * the screen meanwhile, unless they are those of another label.
 */
export function useRelated<T>(relationIds: () => RelationIds, fetch: (ids: RelationIds) => Promise<T[]>) {
  const { data: list, error, loading, load, clear } = useRequest(() => fetch(relationIds()))
  watch(
    relationIds,
    (ids, before) => {
      if (before && ids.join() !== before.join()) clear()
      void load()
    },
    { immediate: true },
  )
  return { list, error, loading, load }
}
