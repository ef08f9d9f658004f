import { ref } from 'vue'
import { onRefresh, usePage, usePageScroll } from '@/kit/page'
import { usePagedList } from './usePagedList'
import type { PageResponse, PageQuery } from './usePagedList'
import { onShowSignedIn } from '../visitor/onShowSignedIn'

/**
 * A page's list of the visitor's own records under tabs, such as their orders by state. `tab` in the page's URL is the
 * index of the tab to begin with. A visitor who isn't signed in has to sign in first, or leaves the page.
 */
export function useTabbedList<T>(
  tabs: readonly unknown[],
  send: (tab: number, page: PageQuery) => Promise<PageResponse<T>>,
) {
  const { tab } = usePage().options
  const current = ref(tabs[Number(tab)] ? Number(tab) : 0)

  const { reload, refresh, restart, ...shown } = usePagedList((page) => send(current.value, page), { pageSize: 20 })

  onShowSignedIn(refresh)
  onRefresh(reload)

  const scrollTo = usePageScroll()
  function choose(index: number) {
    current.value = index
    void scrollTo(0, false)
    void restart()
  }

  return { current, choose, reload, refresh, ...shown }
}
