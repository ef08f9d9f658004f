import { on, top } from './nav'

/**
 * For what lies over the page in front without being part of it: "back" closes it before the page,
 * and it goes when another page opens. Returns what ends this; call it once the thing has closed.
 */
export function closeWithPage(close: () => void): () => void {
  const page = top.value
  if (!page) return () => {}
  const takeBack = on('back', () => (close(), true), page)
  // The page is hidden too while the visitor looks at another app; that is no reason to close anything.
  const leave = on('hide', () => top.value !== page && close(), page)
  return () => {
    takeBack()
    leave()
  }
}
