import { watch } from 'vue'
import { useStore } from '@/store'

/**
 * Runs when the visitor has signed in again, to continue what the end of their session has stopped. Call it in setup.
 * If somebody else signs in, the page is gone by then.
 */
export function onSignedIn(run: () => unknown): void {
  const store = useStore()
  watch(
    () => store.token,
    (token, before) => token && !before && run(),
    { flush: 'post' },
  )
}
