import { onScopeDispose, shallowRef } from 'vue'
import { onHide } from '@/kit/page'
import { prepareLink, queryOf, routeDrop } from './routeDrop'
import type { ContentLink } from './routeDrop'

/** How long further taps are ignored after a tap on a banner or icon. */
const GUARD_MS = 800

/** The link in the format of links in texts, for `data-link`. */
export const linkText = (link: ContentLink) => `${link.type}?${queryOf(link)}`

/**
 * Opens the links of banners and icons. `tapped` is the link whose page is about to open. `nowhere` runs instead if a
 * link has no page.
 */
export function useContentLink<T extends ContentLink>(nowhere?: () => void) {
  const tapped = shallowRef<T>()
  let timer: ReturnType<typeof setTimeout> | undefined

  function follow(link: T): void {
    if (timer) return
    tapped.value = link
    const query = queryOf(link)
    // Use this time to fetch the page's code and its first data.
    void prepareLink(link.type, query)
    timer = setTimeout(async () => {
      timer = undefined
      if (query) await routeDrop(link.type, query)
      else nowhere?.()
      // On a slow connection something else may have been tapped in the meantime.
      if (tapped.value === link) tapped.value = undefined
    }, GUARD_MS)
  }

  /** Cancels the link if the visitor leaves the page: nothing may open over the next one. */
  function forget() {
    clearTimeout(timer)
    timer = undefined
    tapped.value = undefined
  }
  onHide(forget)
  onScopeDispose(forget)

  return { tapped, follow }
}
