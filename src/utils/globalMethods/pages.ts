import type { ComponentPublicInstance } from 'vue'
import { getPages } from '@/kit/nav'
import type { Page } from '@/kit/nav'
import { decodeQuery, decodeText, withQuery } from '@/kit/query'
import type { Query } from '@/kit/query'
import { getStorage } from '@/kit/storage'
import { whileLoading } from '@/kit/ui'
import { settings } from '@/settings'
import { rpxtopx } from '../filters'
import { tellFailure } from '../requests/tellFailure'

/** The page in front; callers read its `route` and `options`. */
export function $getPage(): Page | undefined {
  const pages = getPages()
  return pages[pages.length - 1]
}

/**
 * Loads what a page, the cashier or a dialog needs before it can open, under the loading overlay. `undefined` if that
 * fails, which the visitor is told, or if they have left the page.
 */
export async function whileHere<T>(work: Promise<T>, text?: string): Promise<T | undefined> {
  const page = $getPage()
  const isHere = () => $getPage() === page
  const found = await whileLoading(work, text, { mask: true }).catch((error) => void (isHere() && tellFailure(error)))
  return isHere() ? found : undefined
}

/** The query of a scanned link. Pages get the whole link as parameter `q`, and some scanners encode it once more. */
export function $getPageQRCode(link: string): Record<string, string> {
  const [, ...query] = (link.includes('?') ? link : decodeText(link)).split('?')
  return decodeQuery(query.join('?'))
}

/** The web URL of a page of the app, or of the app itself if there is no `route`. */
export const webUrl = (route = '', query?: Query): string =>
  `${settings.HOST}/${settings.API_PREFIX}/#/${withQuery(route, query)}`

/** The web URL of the page in front, or of the app itself. */
export function $getPageShare(withPath = true): string {
  const page = withPath ? $getPage() : undefined
  return webUrl(page?.route, page?.options)
}

/**
 * Scrolls the page back up to an element inside a component, if the element's top is above the visible part. `withNav`
 * leaves room for a title bar that the page renders itself.
 */
export function $toAnchor(selector: string, component: ComponentPublicInstance | Element, withNav = true): void {
  const root = component instanceof Element ? component : (component.$el as Element)
  const element = root.querySelector?.(selector)
  const scroller = element?.closest('.page-scroller')
  if (!element || !scroller) return
  const top = element.getBoundingClientRect().top - scroller.getBoundingClientRect().top
  if (top >= 0) return
  const room = rpxtopx(withNav ? getStorage<number>('navHeight') : 10)
  scroller.scrollTo({ top: scroller.scrollTop + top - room, behavior: 'smooth' })
}
