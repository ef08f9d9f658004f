import { watch } from 'vue'
import { useStore } from '@/store'

/**
 * Runs when the visitor has signed in again, to continue what the end of their session has stopped. Call it in setup.
 * `isStopped` limits it to something that has needed the session. If somebody else signs in, the page is gone by then.
 */
export function onSignedIn(run: () => unknown, isStopped = () => true): void {
  watch(
    () => isStopped() && useStore().token,
    (token, before) => token && before === '' && run(),
    { flush: 'post' },
  )
}
