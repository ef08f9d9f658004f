import { switchTab } from '@/kit/nav'
import { useClose, useDialog } from '@/kit/page'
import { homeRoute } from '@/pages'

/** Returns a function that says, only once, that the page's area is no longer operated, and then leaves the page. */
export function useStopped(texts: { title?: string; confirmText: string } = { confirmText: '我知道了' }) {
  const close = useClose()
  const ask = useDialog()
  let wasShown = false
  return async (): Promise<void> => {
    if (wasShown) return
    wasShown = true
    const agreed = await ask({ content: '该景区已停运', showCancel: false, ...texts })
    if (agreed) void switchTab(homeRoute)
    else await close()
  }
}
