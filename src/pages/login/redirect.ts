import { isOwnPage } from '@/kit/bridge'
import { getRoutes } from '@/kit/nav'
import { decodeQuery, decodeText } from '@/kit/query'
import { readAddress } from '@/pages/webView/address'

/**
 * Where a visitor goes on after signing in or up, as the link says. It may come from anybody: it leads to a page of the
 * app, and to a web page only where that is the operator's or the vendor's. Nothing where it leads elsewhere.
 */
export function findRedirect(link = ''): string | undefined {
  const routeOf = (url: string) => `/${url.split('?')[0]!.replace(/^\//, '')}`
  // Codes and chats have encoded it once or twice.
  const url = [link, decodeText(link)].find((one) => getRoutes().includes(routeOf(one)))
  // A `transfer` page goes on to whatever its query names. The sign-in page would end the session that has just begun.
  if (!url || routeOf(url).endsWith('/transfer') || routeOf(url) === '/pages/login/main') return undefined
  if (routeOf(url) !== '/pages/webView/main') return url
  const address = readAddress(decodeQuery(url.slice(url.indexOf('?') + 1)).url)
  return address && isOwnPage(address) ? url : undefined
}
