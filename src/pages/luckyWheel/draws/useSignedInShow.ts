import { open } from '@/kit/nav'
import { onShow, useClose } from '@/kit/page'
import { useStore } from '@/store'

/**
 * Runs whenever the page is shown to a visitor. Who isn't signed in is led to the sign-in; who comes back without, or has
 * no session any more, leaves the page.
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
