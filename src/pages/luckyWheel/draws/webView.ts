import { open } from '@/kit/nav'
import type { Query } from '@/kit/query'
import { withQuery } from '@/kit/query'
import { settings } from '@/settings'

/**
 * The wheel of a draw is a web page of its own, which the app shows in a web view. There it plays for whose token stands
 * in its address, and the app opens for it what it doesn't have itself.
 */

/** By this name of its window the wheel knows the web view: a link can't give itself one. */
export const WEB_VIEW = 'lucky-draw'

export const isInWebView = () => window.parent !== window && window.name === WEB_VIEW

export const wheelAddress = (id: string, shopToken: string): string =>
  `${settings.H5_HOST_LUCKY}/#${withQuery('/pages/luckyWheel/detail', { id, shopToken })}`

/** The token in the wheel's address, where it counts: elsewhere a link could let a visitor play as somebody else. */
export const tokenOf = ({ shopToken }: Record<string, string>): string | undefined =>
  isInWebView() ? (shopToken ?? '') : undefined

/** Opens a page of the app, over the web view where the wheel stands in one. */
export function openInApp(route: string, query?: Query): void {
  if (isInWebView()) window.parent.postMessage({ open: withQuery(route, query) }, '*')
  else void open(route, query)
}
