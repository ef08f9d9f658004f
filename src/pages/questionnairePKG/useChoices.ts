/*
 * Turns what is typed into a trimmed search name, for which `useAnswer` loads the list.
 */
import { ref, watch } from 'vue'
import { useAnswer } from '@/utils/requests/useAnswer'
import { useDebounce } from '@/utils/useDebounce'

/** Loads the choices whose names match the search. */
export function useChoices<T>(fetch: (name: string) => Promise<T[]>) {
  const text = ref('')
  const name = ref('')
  // The list follows `name`, not `text`, so typing doesn't send a request for each letter, and
  // added outer spaces change nothing.
  watch(
    text,
    useDebounce(() => (name.value = text.value.trim()), 100),
  )
  const { data: list, loading, error, load } = useAnswer(() => name.value, fetch)
  return { text, list, loading, error, load }
}
