import { onBeforeUnmount } from 'vue'
import type { Ref } from 'vue'
import { whenIdle } from '@/kit/idle'
import { prepare } from '@/kit/nav'
import { onHide, onScroll } from '@/kit/page'
import { prepareLinks } from './routeDrop'

const SCROLL_END_MS = 400

/** Returns the page that a link opens: `data-page` names its route, `data-link` a link of the operator's content. */
async function pageBehind({ dataset: { page, link = '' } }: HTMLElement): Promise<string | undefined> {
  if (page) return page
  const [type = '', query = ''] = link.split('?')
  return (await prepareLinks()).linkPage(type, query)
}

/**
 * Prefetches the code of the pages that the visible part of a page links to, and only of those. Begins when the app is
 * idle after the first load, and goes on whenever scrolling stops.
 */
export function usePagePrefetch(root: Ref<HTMLElement | undefined>): void {
  const prefetchedRoutes = new Set<string>()
  let timer: ReturnType<typeof setTimeout> | undefined
  let started = false

  async function prefetchLinks(): Promise<void> {
    for (const link of root.value?.querySelectorAll<HTMLElement>('[data-page], [data-link]') ?? []) {
      const { top, bottom, left } = link.getBoundingClientRect()
      if (!bottom || bottom < 0 || top > innerHeight || left > innerWidth) continue
      // One at a time, so that a tap finds the connection free.
      const route = (await pageBehind(link).catch(() => undefined))?.split('?')[0]
      if (!route || prefetchedRoutes.has(route)) continue
      prefetchedRoutes.add(route)
      await prepare(route).catch(() => prefetchedRoutes.delete(route))
    }
  }

  const stop = () => clearTimeout(timer)
  onScroll(() => {
    stop()
    if (started) timer = setTimeout(prefetchLinks, SCROLL_END_MS)
  })
  onHide(stop)
  onBeforeUnmount(stop)
  whenIdle(() => {
    started = true
    void prefetchLinks()
  })
}
