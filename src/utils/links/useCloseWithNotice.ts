import { toValue } from 'vue'
import type { MaybeRefOrGetter } from 'vue'
import { useClose, useDialog } from '@/kit/page'

/** Returns a function that says why the page has nothing to show, such as "文章已删除，无法查看", and then closes the page. */
export function useCloseWithNotice(content: MaybeRefOrGetter<string>, title = '提示'): () => Promise<void> {
  const ask = useDialog()
  const close = useClose()
  let telling = false
  return async () => {
    if (telling) return
    telling = true
    await ask({ title, content: toValue(content), showCancel: false, confirmText: '我知道了' })
    telling = false
    await close()
  }
}
