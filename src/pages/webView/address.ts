import { decodeText, encodeQuery } from '@/kit/query'
import type { Query } from '@/kit/query'
import { settings } from '@/settings'

function isWeb(text: string): boolean {
  try {
    return /^https?:\/\//i.test(text) && Boolean(new URL(text))
  } catch {
    return false
  }
}

/**
 * Returns the URL of a web page from a link, which may have been encoded several times on its way. Encoded parts of the
 * URL itself stay encoded. `undefined` if it isn't a web page: other URLs, such as scripts, must not run in the app.
 */
export function readAddress(text: string | undefined): string | undefined {
  let address = text?.trim() ?? ''
  while (!isWeb(address)) {
    const decoded = decodeText(address)
    if (decoded === address) return undefined
    address = decoded
  }
  return address
}

/** Whether the vendor serves this page. No other page may get the visitor's sign-in. */
export const isVendorPage = (address: string, origins: readonly string[] = settings.VENDOR_WEB_ORIGINS): boolean =>
  origins.includes(new URL(address).origin)

/** Adds the visitor's sign-in to the query of a vendor page. A URL without a query stays unchanged. */
export function withSignIn(address: string, signIn: Query): string {
  const at = address.lastIndexOf('?')
  if (at < 0) return address
  // A web app with its route after "#" reads the query at the end of the route.
  if (address.startsWith('/?/#/', at - 1)) return `${address}?${encodeQuery(signIn)}`
  const [query = '', ...fragment] = address.slice(at + 1).split('#')
  const kept = query.split('&').filter((pair) => pair && !Object.keys(signIn).includes(pair.split('=')[0]!))
  return [`${address.slice(0, at)}?${[...kept, encodeQuery(signIn)].join('&')}`, ...fragment].join('#')
}
