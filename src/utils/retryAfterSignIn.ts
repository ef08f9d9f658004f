import { watch } from 'vue'
import { useStore } from '@/store'
import { wantsSignIn } from './http'

/**
 * Retries a request that needed a sign-in once the visitor has signed in: they come back to what they wanted to see.
 */
export function retryAfterSignIn(error: () => unknown, retry: () => void): void {
  watch(
    () => (wantsSignIn(error()) ? useStore().token : undefined),
    (token, before) => {
      if (token && before === '') retry()
    },
  )
}
