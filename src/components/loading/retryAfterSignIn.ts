import { watch } from 'vue'
import { useStore } from '@/store'
import { wantsSignIn } from '@/utils/requests/http'

/**
 * When the visitor has signed in, retries a request that needed a session: they come back to what they wanted to see.
 */
export function retryAfterSignIn(error: () => unknown, retry: () => void): void {
  watch(
    () => (wantsSignIn(error()) ? useStore().token : undefined),
    (token, before) => {
      if (token && before === '') retry()
    },
  )
}
