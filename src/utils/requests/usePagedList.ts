import { computed, getCurrentScope, nextTick, onScopeDispose, ref, shallowRef } from 'vue'
import { onReachBottom, usePageEnd } from '@/kit/page'
import { useRetries } from '@/kit/retries'
import { onSignedIn } from '../visitor/onSignedIn'
import { wantsSignIn } from './http'
import { listOf } from './oddAnswers'

/** The page to request. The back end counts pages, the vendor the rows before the page: send what the service takes. */
export interface PageQuery {
  /** From 1. */
  pageNo: number
  pageSize: number
  firstResult: number
}

/** A page as the back end or the vendor sends it. */
export type PageResponse<T> =
  | { records?: T[] | null; total?: number | null }
  | { datas?: T[] | null; totalRows?: number | string | null }
  | null
  | undefined

export interface PagedListOptions {
  pageSize?: number
  /** False while the list is out of sight, such as under another tab: then it doesn't grow by itself. */
  active?: () => boolean
  /** The list has a scroller of its own, which calls `loadMore`. */
  ownScroller?: boolean
}

/** The most rows that services send in one response, however many are requested. */
const MAX_ROWS = 100

/**
 * A list that grows as the visitor scrolls down the page. Only the response to the newest request counts, or the first
 * one if there is no list yet. What the network has lost is retried by itself, and so is what needs a session, after the
 * sign-in.
 *
 * If a choice has changed (a tab, a city, a keyword, an order), call `restart`, which empties the list at once, or
 * `replace`. To load the same list again, call `reload`, or `refresh` for as many rows as are shown: with
 * `onShow(refresh)`, a visitor who comes back stays where they were. All but `restart` keep what is on the screen until
 * the new list has arrived, even if it never does.
 */
export function usePagedList<T>(
  send: (page: PageQuery) => Promise<PageResponse<T>>,
  { pageSize = 10, active = () => true, ownScroller = false }: PagedListOptions = {},
) {
  const list = shallowRef<readonly T[]>([])
  /** The number of rows on all pages, once the first page has arrived. */
  const total = ref<number>()
  const loading = ref(false)
  const error = shallowRef<unknown>()
  const finished = ref(false)
  const empty = computed(() => total.value !== undefined && list.value.length === 0)
  let arrived = 0
  let newest = 0
  /** The first request for this list. */
  let first = 1
  /** The list was requested again and hasn't arrived. */
  let stale = false
  const { begin, retryNow, retryLater } = useRetries()
  if (getCurrentScope()) onScopeDispose(() => newest++)

  /**
   * Requests a page, or the first few pages in as few requests as possible. Returns as `pages` how many have arrived,
   * as a service may send fewer than requested. If it sends more rows than requested, they still count as the requested
   * pages.
   */
  async function ask(pageNo: number, wanted: number, isWanted: () => boolean) {
    const perRequest = Math.ceil(wanted / Math.ceil((wanted * pageSize) / MAX_ROWS))
    const items: T[] = []
    let pages = 0
    let all = 0
    for (let request = 0; request * perRequest < wanted && isWanted(); request++) {
      const response = await send({
        pageNo: pageNo + request,
        pageSize: perRequest * pageSize,
        firstResult: (pageNo - 1 + pages) * pageSize,
      })
      const { total: inAll, totalRows } = (response ?? {}) as { total?: unknown; totalRows?: unknown }
      const more = listOf(response)
      items.push(...more)
      all = Number(totalRows ?? inAll) || 0
      const came = Math.min(Math.ceil(more.length / pageSize), perRequest)
      pages += came
      if (came < perRequest || items.length >= all) break
    }
    return { items, all, pages: Math.max(pages, 1) }
  }

  /** Loads a page, or the first few. Resolves with true if they have arrived and nothing else was requested since. */
  async function load(pageNo: number, pages = 1): Promise<boolean> {
    const mine = ++newest
    if (pageNo === 1) stale = true
    loading.value = true
    // As in `useRequest`.
    if (!begin()) error.value = undefined
    try {
      const { items, all, pages: came } = await ask(pageNo, pages, () => mine === newest)
      if (mine < first || (mine !== newest && total.value !== undefined)) return false
      list.value = pageNo === 1 ? items : [...list.value, ...items]
      // An empty page is the end of the list, whatever the total says.
      total.value = items.length ? all : list.value.length
      arrived = pageNo - 1 + came
      finished.value = items.length === 0 || list.value.length >= all
      if (mine !== newest) return false
      stale = false
      error.value = undefined
      return true
    } catch (cause) {
      if (mine !== newest) return false
      if (!retryLater(cause, retry) || !error.value) error.value = cause ?? new Error('The request was refused')
      return false
    } finally {
      if (mine === newest) loading.value = false
    }
  }

  /** How often the list was loaded from its start. */
  let starts = 0
  async function start(pages: number): Promise<boolean> {
    const mine = ++starts
    const isThere = await load(1, pages)
    await fill()
    return isThere && mine === starts
  }

  const reload = () => start(1)
  /** Loads whole pages, even if the last one was short: rows that are new since then must not shift the next page. */
  const refresh = () => start(arrived || 1)

  /** Loads another list. The responses to earlier requests no longer count. */
  function replace(): Promise<boolean> {
    first = newest + 1
    return reload()
  }

  /**
   * Empties the list and loads another one. Resolves with false if that has failed, or if something else was requested
   * in the meantime.
   */
  function restart(): Promise<boolean> {
    list.value = []
    total.value = undefined
    finished.value = false
    arrived = 0
    return replace()
  }

  /** Repeats what has failed. If it was the list itself, as many rows as are shown now. */
  async function retry(): Promise<void> {
    if (stale) return void (await refresh())
    await load(arrived + 1)
    await fill()
  }
  onSignedIn(
    () => retryNow(retry),
    () => wantsSignIn(error.value),
  )

  /** Loads the next page, or retries what has failed. */
  async function loadMore(): Promise<void> {
    // The visitor has tapped during a retry, which continues.
    if (loading.value) error.value = undefined
    else if (stale || !finished.value) await retry()
  }

  const isAtEnd = ownScroller ? () => false : usePageEnd()
  if (!ownScroller) onReachBottom(() => active() && arrived && loadMore())

  /** Loads more by itself while the page is shorter than the screen, as it can't be scrolled then. */
  async function fill(): Promise<void> {
    await nextTick()
    if (arrived && !error.value && active() && isAtEnd()) await loadMore()
  }

  return { list, total, loading, error, finished, empty, reload, refresh, replace, restart, loadMore }
}
