import { watch } from 'vue'
import { onShow, usePage } from '@/kit/page'
import { useStore } from '@/store'
import { useCloseWithNotice } from '@/utils/links/useCloseWithNotice'
import { useRequest } from '@/utils/requests/useRequest'
import { onceLocated } from '@/utils/visitor/onceLocated'
import { fetchPlace } from './places'
import type { PlaceKind } from './places'

/** Loads the place that this page is about, with its distance from the visitor, each time the page is shown. */
export function usePlace(kind: PlaceKind) {
  const page = usePage()
  const store = useStore()
  const { id = '' } = page.options
  const {
    data: place,
    error,
    load: ask,
  } = useRequest(() => fetchPlace(kind, id, store.cLocation), { acceptEarlier: true })

  function load(): void {
    void ask()
    void onceLocated(ask)
  }
  onShow(load)

  const tellGone = useCloseWithNotice('该商家已下架')
  watch(place, (found) => {
    if (found) page.title = found.title
    else if (found === null) void tellGone()
  })

  return { place, error, load }
}
