import { BASE_URL, ROOT, SOURCE } from '@/backend'
import { getStorage } from '@/kit/storage'

/**
 * Builds and sends the app's requests. The HTTP client uses this file, and so does the script in `index.html`, which
 * runs before the client has loaded: the client then uses the response instead of sending the request again. Keep this
 * file small, as it is part of `index.html` too.
 */

export type Method = 'GET' | 'POST'
export type Body = object | string

export interface Sent {
  response: Promise<Response>
  abort: AbortController
  /** When the request was sent, in ms. */
  time: number
}

declare global {
  interface Window {
    /** Requests that were sent in advance, before the app needs their responses. */
    prefetched?: Record<string, Sent>
  }
}

/** A prefetched response is stale after this long. */
const MAX_AGE_MS = 15_000

const root = new URL(`${ROOT}/`, location.href)

/** Resolves a URL. One without a scheme belongs to the app's back end. */
export function resolveUrl(address: string): URL {
  if (/^[a-z][a-z\d+.-]*:\/\//i.test(address)) return new URL(address)
  return new URL(`${BASE_URL}${address.startsWith('/') ? '' : '/'}${address}`, location.href)
}

export const isBackend = ({ origin, pathname }: URL) => origin === root.origin && pathname.startsWith(root.pathname)
/** Whether requests to a URL need the staff's session. */
export const isStaff = (url: URL) => isBackend(url) && /qel-admin-api|otaPlatformCheck/.test(url.pathname)

export const tokenFor = (url: URL) => getStorage<string>(isStaff(url) ? 'checkToken' : 'token') || ''

/** The headers for requests to the back end. Other URLs get none of them, as tokens must not reach other servers. */
export function sessionHeaders(address: string, token?: string): Record<string, string> {
  const url = resolveUrl(address)
  return isBackend(url) ? { Authorization: token ?? tokenFor(url), source: SOURCE } : {}
}

/** Returns the arguments of `fetch` for a request. `token` is for a session other than the phone's own. */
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

/** Sends a request, or uses the identical one if that was prefetched. */
export function send(method: Method, address: string, body?: Body, token?: string): Sent {
  const request = buildRequest(method, address, body, token)
  const key = JSON.stringify(request)
  const prefetched = window.prefetched?.[key]
  if (prefetched) delete window.prefetched![key]
  return prefetched && Date.now() - prefetched.time < MAX_AGE_MS ? prefetched : sendNow(request)
}

/** Sends a request that the app will soon send too, and keeps the response for it. Returns a copy of the response. */
export function sendPrefetch(method: Method, address: string, body?: Body, token?: string): Sent {
  const request = buildRequest(method, address, body, token)
  const sent = sendNow(request)
  const response = sent.response.then((original) => original.clone())
  ;(window.prefetched ??= {})[JSON.stringify(request)] = sent
  return { ...sent, response }
}
