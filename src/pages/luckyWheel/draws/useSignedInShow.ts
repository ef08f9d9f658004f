import { open } from '@/kit/nav'
import { onShow, useClose } from '@/kit/page'
import { useStore } from '@/store'

/** Runs whenever the page is shown to a visitor. Who isn't signed in is led to the sign-in, and leaves the page with it. */
export function useSignedInShow(run: () => unknown): void {
  const store = useStore()
  const close = useClose()
  let asked = false
  onShow(() => {
    if (store.token) return run()
    if (asked) return close()
    asked = true
    void open('/pages/login/main')
  })
}
