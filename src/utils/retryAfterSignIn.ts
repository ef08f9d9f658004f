import { watch } from 'vue'
import { useStore } from '@/store'
import { wantsSignIn } from './http'

/** Who was asked to sign in comes back to what they wanted to see: it is loaded again once they have. */
export function retryAfterSignIn(error: () => unknown, retry: () => void): void {
  watch(
    () => (wantsSignIn(error()) ? useStore().token : undefined),
    (token, before) => {
      if (token && before === '') retry()
    },
  )
}
