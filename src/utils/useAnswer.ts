import { computed, watch } from 'vue'
import { useRequest } from './useRequest'
import type { RequestOptions } from './useRequest'

/**
 * Asks what depends on a choice, and anew with every other choice. What it holds always answers the question as it
 * stands now: an answer to an earlier one never shows, however late it arrives. An undefined question isn't asked.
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
    const asked = key.value
    return { asked, answer: await ask(question() as Q) }
  }, options)
  watch(key, (now) => (now === undefined ? clear() : void load()), { immediate: true })

  return {
    data: computed(() => (data.value?.asked === key.value ? data.value?.answer : undefined)),
    error,
    loading,
    /** Asks the same again. */
    load: async () => void (key.value !== undefined && (await load())),
  }
}
