import { ref, watch } from 'vue'
import { onShow } from '@/kit/page'
import { useDebounce } from '@/utils/useDebounce'
import { useRequest } from '@/utils/useRequest'

/** What can be chosen, by the name that is searched for. The last list stays until the next has come. */
export function useChoices<T>(fetch: (name: string) => Promise<T[]>) {
  const text = ref('')
  const { data: list, loading, error, load } = useRequest(() => fetch(text.value.trim()))
  watch(text, useDebounce(load, 100))
  // Again after a sign-in that was missing.
  onShow(() => list.value ?? load())
  return { text, list, loading, error, load }
}
