import { computed, watch } from 'vue'
import type { Ref } from 'vue'
import { isNear } from '@/kit/location'
import type { Point } from '@/kit/location'
import { useRequest } from '@/utils/requests/useRequest'

/**
 * Looks up what is around the visitor, and repeats that whenever they have moved. Until the next lookup succeeds, a
 * result from a few steps away still counts: many phones have no data during a call, and that is when the visitor is
 * asked for the address.
 */
export function useAround<T>(position: Readonly<Ref<Point | undefined>>, ask: (at: Point) => Promise<T>) {
  const found = useRequest(async (at: Point) => ({ at, response: await ask(at) }))
  const load = async () => void (position.value && (await found.load(position.value)))
  watch(() => JSON.stringify(position.value), load, { immediate: true })

  return {
    data: computed(() => {
      const { at, response } = found.data.value ?? {}
      return at && position.value && isNear(at, position.value) ? response : undefined
    }),
    error: found.error,
    loading: found.loading,
    /** Repeats the lookup. */
    load,
  }
}
