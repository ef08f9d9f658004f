import { onShow, useClose } from '@/kit/page'
import { useStore } from '@/store'
import { $goLogin } from '@/utils/globalMethods/account'

/** Runs whenever the page comes to the front for a visitor. Who isn't signed in is asked to, and goes back on a no. */
export function useVisitorShow(run: () => unknown): void {
  const store = useStore()
  const close = useClose()
  onShow(() => (store.token ? run() : $goLogin().catch(() => close())))
}
