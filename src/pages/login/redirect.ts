import { isOwnPage } from '@/kit/bridge'
import { getRoutes } from '@/kit/nav'
import { decodeQuery, decodeText } from '@/kit/query'
import { readAddress } from '@/pages/webView/address'

/**
 * Returns the page to open after a sign-in or sign-up, as the link says. Anybody can write such a link, so it may only
 * open a page of the app, or a web page of the operator's or the vendor's. Otherwise returns `undefined`.
 */
export function findRedirect(link = ''): string | undefined {
  const routeOf = (url: string) => `/${url.split('?')[0]!.replace(/^\//, '')}`
  // Links in codes and chats may have been encoded once or twice.
  const url = [link, decodeText(link)].find((one) => getRoutes().includes(routeOf(one)))
  // A `transfer` page opens whatever its query names. The sign-in page would end the session that has just begun.
  if (!url || routeOf(url).endsWith('/transfer') || routeOf(url) === '/pages/login/main') return undefined
  if (routeOf(url) !== '/pages/webView/main') return url
  const address = readAddress(decodeQuery(url.slice(url.indexOf('?') + 1)).url)
  return address && isOwnPage(address) ? url : undefined
}
