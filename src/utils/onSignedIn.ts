import { watch } from 'vue'
import { useStore } from '@/store'

/**
 * Calls back when the visitor has signed in again, for what the end of their session has stopped. Call it in setup. Where
 * somebody else signs in, the page has gone by then.
 */
export function onSignedIn(run: () => unknown): void {
  const store = useStore()
  watch(
    () => store.token,
    (token, before) => token && !before && run(),
    { flush: 'post' },
  )
}
