import { useClose, useDialog } from '@/kit/page'

/** Tells that what the page should show isn't there any more, such as "文章已删除，无法查看", and then closes the page. */
export function useGone(content: string): () => Promise<void> {
  const ask = useDialog()
  const close = useClose()
  let telling = false
  return async () => {
    if (telling) return
    telling = true
    await ask({ title: '提示', content, showCancel: false, confirmText: '我知道了' })
    telling = false
    await close()
  }
}
