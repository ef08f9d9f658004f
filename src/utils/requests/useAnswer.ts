import { computed, watch } from 'vue'
import { useRequest } from './useRequest'
import type { RequestOptions } from './useRequest'

/**
 * Loads data that depends on a choice, and reloads it when the choice changes. `data` never shows the response to an
 * earlier choice, however late it arrives. Nothing is loaded while `question` returns `undefined`.
 *
 *     const slots = useAnswer(() => date.value && { date: date.value }, fetchSlots)
 */
export function useAnswer<Q, T>(
  question: () => Q | undefined,
  ask: (question: Q) => Promise<T>,
  options?: RequestOptions,
) {
  const key = computed(() => JSON.stringify(question()))
  const { data, error, loading, load, clear } = useRequest(async () => {
    const requestedKey = key.value
    return { requestedKey, answer: await ask(question() as Q) }
  }, options)
  watch(key, (now) => (now === undefined ? clear() : void load()), { immediate: true })

  return {
    data: computed(() => (data.value?.requestedKey === key.value ? data.value?.answer : undefined)),
    error,
    loading,
    /** Reloads the data for the current choice. */
    load: async () => void (key.value !== undefined && (await load())),
  }
}
