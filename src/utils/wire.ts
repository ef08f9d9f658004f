import { BASE_URL, ROOT, SOURCE } from '@/backend'
import { getStorage } from '@/kit/storage'

/**
 * How a request of the app looks on the wire. The HTTP client sends its requests from here, and so does the script in
 * `index.html`, before the client is there: the client then takes the answer over instead of asking again.
 * Keep this small: it stands in `index.html` too.
 */

export type Method = 'GET' | 'POST'
export type Body = object | string

export interface Sent {
  response: Promise<Response>
  abort: AbortController
  /** When it was sent, in ms. */
  time: number
}

declare global {
  interface Window {
    /** Requests that were sent before anybody asked for them. */
    prefetched?: Record<string, Sent>
  }
}

/** An answer that nobody has fetched by then is old. */
const FRESH_MS = 15_000

const root = new URL(`${ROOT}/`, location.href)

/** An address without a scheme belongs to the app back end. */
export function resolveUrl(address: string): URL {
  if (/^[a-z][a-z\d+.-]*:\/\//i.test(address)) return new URL(address)
  return new URL(`${BASE_URL}${address.startsWith('/') ? '' : '/'}${address}`, location.href)
}

export const isOurs = ({ origin, pathname }: URL) => origin === root.origin && pathname.startsWith(root.pathname)
/** Addresses that the staff's session is for. */
export const isStaff = (url: URL) => isOurs(url) && /qel-admin-api|otaPlatformCheck/.test(url.pathname)

export const tokenFor = (url: URL) => getStorage<string>(isStaff(url) ? 'checkToken' : 'token') || ''

/** The headers of the back end's requests. Other addresses get none of them: tokens are not theirs to see. */
export function sessionHeaders(address: string, token?: string): Record<string, string> {
  const url = resolveUrl(address)
  return isOurs(url) ? { Authorization: token ?? tokenFor(url), source: SOURCE } : {}
}

/** What `fetch` takes for a request. `token`: of another session than the phone's own. */
export function buildRequest(
  method: Method,
  address: string,
  body?: Body,
  token?: string,
): [url: string, init: RequestInit] {
  const post = method === 'POST'
  return [
    resolveUrl(address).href,
    {
      method,
      headers: { ...(post && { 'Content-Type': 'application/json' }), ...sessionHeaders(address, token) },
      body: post ? (typeof body === 'string' ? body : JSON.stringify(body ?? {})) : undefined,
    },
  ]
}

function sendNow([url, init]: ReturnType<typeof buildRequest>): Sent {
  const abort = new AbortController()
  return { response: fetch(url, { ...init, signal: abort.signal }), abort, time: Date.now() }
}

/** Sends a request, or takes over the very same one if it was sent ahead. */
export function send(method: Method, address: string, body?: Body, token?: string): Sent {
  const request = buildRequest(method, address, body, token)
  const key = JSON.stringify(request)
  const prefetched = window.prefetched?.[key]
  if (prefetched) delete window.prefetched![key]
  return prefetched && Date.now() - prefetched.time < FRESH_MS ? prefetched : sendNow(request)
}

/** Sends a request that somebody will soon send too, and keeps the answer for them. Returns a copy of it. */
export function sendPrefetch(method: Method, address: string, body?: Body, token?: string): Sent {
  const request = buildRequest(method, address, body, token)
  const sent = sendNow(request)
  const response = sent.response.then((answer) => answer.clone())
  ;(window.prefetched ??= {})[JSON.stringify(request)] = sent
  return { ...sent, response }
}
