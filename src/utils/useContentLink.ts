import { onScopeDispose, shallowRef } from 'vue'
import { onHide } from '@/kit/page'
import { prepareLink, queryOf, routeDrop } from './routeDrop'
import type { ContentLink } from './routeDrop'

/** How long a tap on a banner or icon keeps further taps away. */
const GUARD_MS = 800

/** The link as texts write it, for `data-link`. */
export const linkText = (link: ContentLink) => `${link.type}?${queryOf(link)}`

/**
 * Opens what banners and icons point at. `tapped` is the one whose page is on the way; `nowhere` runs in place of
 * a page where there is none.
 */
export function useContentLink<T extends ContentLink>(nowhere?: () => void) {
  const tapped = shallowRef<T>()
  let timer: ReturnType<typeof setTimeout> | undefined

  function follow(link: T): void {
    if (timer) return
    tapped.value = link
    const query = queryOf(link)
    // The time is used: when it is over, the page's code and its first data are here.
    void prepareLink(link.type, query)
    timer = setTimeout(async () => {
      timer = undefined
      if (query) await routeDrop(link.type, query)
      else nowhere?.()
      // On a slow line something else may have been tapped meanwhile.
      if (tapped.value === link) tapped.value = undefined
    }, GUARD_MS)
  }

  /** The visitor has gone elsewhere: no page may open over that. */
  function forget() {
    clearTimeout(timer)
    timer = undefined
    tapped.value = undefined
  }
  onHide(forget)
  onScopeDispose(forget)

  return { tapped, follow }
}
