import { ref, watch } from 'vue'
import { onShow } from '@/kit/page'
import { useRequest } from '@/utils/requests/useRequest'
import { useDebounce } from '@/utils/useDebounce'

/** Loads the choices whose names match the search. The last list stays until the next one has loaded. */
export function useChoices<T>(fetch: (name: string) => Promise<T[]>) {
  const text = ref('')
  const { data: list, loading, error, load } = useRequest(() => fetch(text.value.trim()))
  watch(text, useDebounce(load, 100))
  // Retry after the visitor has signed in.
  onShow(() => list.value ?? load())
  return { text, list, loading, error, load }
}
