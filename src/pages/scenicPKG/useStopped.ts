import { switchTab } from '@/kit/nav'
import { useClose } from '@/kit/page'
import { showDialog } from '@/kit/ui'
import { homeRoute } from '@/pages'

/** Tells, once, that the page's area is no longer operated, and leads away from it. */
export function useStopped(): () => Promise<void> {
  const close = useClose()
  let told = false
  return async () => {
    if (told) return
    told = true
    const agreed = await showDialog({ content: '该景区已停运', showCancel: false, confirmText: '我知道了' })
    if (agreed) void switchTab(homeRoute)
    else await close()
  }
}
