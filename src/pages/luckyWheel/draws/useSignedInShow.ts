import { open } from '@/kit/nav'
import { onShow, useClose } from '@/kit/page'
import { useStore } from '@/store'

/**
 * Calls `run` whenever the page is shown to a signed-in visitor. Otherwise it opens the sign-in the first time. The
 * page closes if the visitor returns without having signed in, or if their session has expired since.
 */
export function useSignedInShow(run: () => unknown): void {
  const store = useStore()
  const close = useClose()
  let isFirst = true
  onShow(() => {
    const mayAsk = isFirst
    isFirst = false
    if (store.token) return run()
    void (mayAsk ? open('/pages/login/main') : close())
  })
}
