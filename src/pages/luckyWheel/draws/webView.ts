import { open } from '@/kit/nav'
import type { Query } from '@/kit/query'
import { withQuery } from '@/kit/query'
import { settings } from '@/settings'

/**
 * The wheel of a draw is a separate web page, which the app shows in a web view. There it plays with the session whose
 * token is in its URL, and the app opens the pages that the wheel doesn't have itself.
 */

/** The window name by which the wheel recognises the web view. A link can't set it. */
export const WEB_VIEW = 'lucky-draw'

export const isInWebView = () => window.parent !== window && window.name === WEB_VIEW

export const wheelAddress = (id: string, shopToken: string): string =>
  `${settings.H5_HOST_LUCKY}/#${withQuery('/pages/luckyWheel/detail', { id, shopToken })}`

/** The token in the wheel's URL. Ignored outside the web view: a link could make a visitor play as someone else. */
export const tokenOf = ({ shopToken }: Record<string, string>): string | undefined =>
  isInWebView() ? (shopToken ?? '') : undefined

/** Opens a page of the app, over the web view if the wheel is in one. */
export function openInApp(route: string, query?: Query): void {
  if (isInWebView()) window.parent.postMessage({ open: withQuery(route, query) }, '*')
  else void open(route, query)
}
