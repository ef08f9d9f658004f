import { markExpected } from '@/kit/errors'
import { decodeText } from '@/kit/query'
import { $http, SUCCESS } from '../requests/http'
import { isBackend, resolveUrl } from '../requests/wire'

/**
 * Whether a link may name this service. Some pages show the record of whatever service their link names, and anybody
 * can write a link. So they only read, and only from the configured services: otherwise a shared link could show
 * foreign texts as the app's own, or delete something of the visitor who opens it.
 */
function mayAsk(address: string, method: 'GET' | 'POST'): boolean {
  let url: URL
  try {
    url = resolveUrl(address)
  } catch {
    return false
  }
  const reads = method === 'GET' ? /^[\w/.-]+\/scenic\/notice\/[\w-]+$/ : /^[\w/.-]+\/query\w*$/
  return isBackend(url) && reads.test(url.pathname)
}

/** Loads the record that a link names by its service. `null` if there is none, or if the link must not be followed. */
export async function fetchLinked<T>(
  address: string | undefined,
  query: object = {},
  method: 'GET' | 'POST' = 'POST',
): Promise<T | null> {
  const service = decodeText(address ?? '')
  if (!service || !mayAsk(service, method)) return null
  const response = await (method === 'GET' ? $http.get<T>(service) : $http.post<T>(service, query))
  if (response.errorCode !== SUCCESS) throw markExpected(response)
  return response.data ?? null
}
