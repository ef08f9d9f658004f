import { onScopeDispose, shallowRef } from 'vue'
import { onHide } from '@/kit/page'
import { $toast } from '@/utils/globalMethods/messages'
import { prepareLink, routeDrop } from '@/utils/routeDrop'
import type { ContentLink } from './api'

/** How long a tap on a banner or icon keeps further taps away. */
const GUARD_MS = 800

const queryOf = ({ sourceId }: ContentLink) => (sourceId ? `id=${encodeURIComponent(sourceId)}` : '')

/** The link as texts write it, for `data-link`. */
export const linkText = (link: ContentLink) => `${link.type}?${queryOf(link)}`

/** Opens what banners and icons point at. `tapped` is the one whose page is on the way. */
export function useContentLink() {
  const tapped = shallowRef<ContentLink>()
  let timer: ReturnType<typeof setTimeout> | undefined

  function goApply(link: ContentLink): void {
    if (link.name === '慢直播') return void $toast('敬请期待')
    if (tapped.value) return
    tapped.value = link
    const query = queryOf(link)
    // The time is used: when it is over, the page's code and its first data are here.
    void prepareLink(link.type, query)
    timer = setTimeout(() => {
      tapped.value = undefined
      void routeDrop(link.type, query)
    }, GUARD_MS)
  }

  /** The visitor has gone elsewhere: no page may open over that. */
  function forget() {
    clearTimeout(timer)
    tapped.value = undefined
  }
  onHide(forget)
  onScopeDispose(forget)

  return { tapped, goApply }
}
