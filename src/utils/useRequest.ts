import { ref, shallowRef } from 'vue'

/**
 * Loads one thing for a page. Only the newest question's answer counts, and what is on the screen stays
 * when loading it anew fails: show `data` first, then `error`, then `loading`.
 */
export function useRequest<T, Args extends unknown[] = []>(send: (...args: Args) => Promise<T>) {
  const data = shallowRef<T>()
  const error = shallowRef<unknown>()
  const loading = ref(false)
  let newest = 0

  /** Settles when the answer is there, or a newer question has overtaken it. Never rejects: look at `error`. */
  async function load(...args: Args): Promise<void> {
    const mine = ++newest
    loading.value = true
    error.value = undefined
    try {
      const answer = await send(...args)
      if (mine === newest) data.value = answer
    } catch (cause) {
      if (mine === newest) error.value = cause ?? new Error('The request was refused')
    } finally {
      if (mine === newest) loading.value = false
    }
  }

  /** Forgets what was loaded and every answer that is still to come. */
  function clear(): void {
    newest++
    data.value = error.value = undefined
    loading.value = false
  }

  return { data, error, loading, load, clear }
}
