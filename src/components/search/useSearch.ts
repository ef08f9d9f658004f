import { computed, ref, watch } from 'vue'
import type { Ref } from 'vue'
import { useAnswer } from '@/utils/requests/useAnswer'
import { useDebounce } from '@/utils/useDebounce'

const DEBOUNCE_MS = 300

/**
 * Searches for a keyword once the visitor pauses typing. Results and errors always belong to the current keyword: a new
 * one has none until its own search has ended.
 */
export function useSearch<T>(keyword: Ref<string>, search: (keyword: string) => Promise<T>) {
  /** The keyword of the last search. Set it to search at once. */
  const searched = ref(keyword.value)
  watch(
    keyword,
    useDebounce(() => (searched.value = keyword.value), DEBOUNCE_MS),
  )

  const { data, error, load } = useAnswer(() => searched.value || undefined, search)
  const isCurrent = computed(() => searched.value === keyword.value)

  return {
    searched,
    results: computed(() => (isCurrent.value ? data.value : undefined)),
    error: computed(() => (isCurrent.value ? error.value : undefined)),
    /** Repeats the last search. */
    load,
  }
}
