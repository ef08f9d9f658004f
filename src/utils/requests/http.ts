import { Lost, markExpected } from '@/kit/errors'
import { noteOnline } from '@/kit/network'
import { getStorage } from '@/kit/storage'
import { showToast } from '@/kit/ui'
import { adoptServerTime } from '@/utils/dates'
import { closeGaps, isRecord } from './oddAnswers'
import { isBackend, isStaff, resolveUrl, send, sendPrefetch, tokenFor } from './wire'
import type { Body, Method } from './wire'

export { sessionHeaders } from './wire'

/** The `errorCode` of a request that the back end has carried out. */
export const SUCCESS = '00000'

/** The body of every response from the back end. */
export interface Envelope<T> {
  /** `SUCCESS`, or the code of an error. An error without a message resolves too: check this before you report a success. */
  errorCode: string
  message?: string
  data?: T | null
}

/** One page of a query that sent `pageNo` (from 1) and `pageSize`. */
export interface Page<T> {
  records: T[]
  /** The number of records on all pages. */
  total: number
}

export interface RequestOptions {
  custom?: {
    /** Shows no message for a refusal: the caller shows one itself, or ignores the refusal. */
    hideToast?: boolean
    /** Sends this token instead of the phone's own. If its session has expired, the caller prompts for the sign-in. */
    token?: string
  }
}

/** There was no usable response: no network, a timeout, or an error status. The visitor hasn't been told. */
export class RequestFailure extends Lost {}

export const TIMEOUT_MS = 60_000
/** The server may still be processing an order or a payment this long after the app has stopped waiting. */
export const PROCESSING_MS = 30_000
const EXPIRED = ['00002', '00003', '00014']
/** Whether something was refused because nobody is signed in, or because the session has expired. */
export const wantsSignIn = (error: unknown): boolean =>
  EXPIRED.includes((error as Partial<Envelope<unknown>> | undefined)?.errorCode ?? '')

let sessionExpired: (staff: boolean) => void = () => {}
/** Sets what to do when the back end says that the visitor's or the staff's session has expired. */
export function onSessionExpired(run: typeof sessionExpired): void {
  sessionExpired = run
}

let findObstacle = (): Promise<never> | undefined => undefined
/** Sets a check that runs before each request. If it returns a promise, the request isn't sent. */
export function checkBeforeRequests(check: typeof findObstacle): void {
  findObstacle = check
}

/** Runs that check. Await this before a request that `$http` doesn't send. */
export const checkRequest = async (): Promise<void> => findObstacle()

let isPrefetching = false
/**
 * Sends the requests that `run` makes as prefetches for a page that is about to open: the page's own, identical
 * requests then use their responses. A prefetch shows no errors: the page's request does.
 */
export function asPrefetch<T>(run: () => T): T {
  isPrefetching = true
  try {
    return run()
  } finally {
    isPrefetching = false
  }
}

/** Requests JSON from any URL, and returns it unchanged. Rejects with a `RequestFailure`. */
export async function requestJson<T>(method: Method, address: string, body?: Body, token?: string): Promise<T> {
  const sent = (isPrefetching ? sendPrefetch : send)(method, address, body, token)
  const timer = setTimeout(() => sent.abort.abort(), TIMEOUT_MS)
  try {
    const response = await sent.response
    if (!response.ok) throw new RequestFailure(`${response.status} from ${address}`, response.status)
    const time = Date.parse(response.headers.get('date') ?? '')
    // The header is in whole seconds. The response to a GET may come from the browser's cache.
    if (method === 'POST' && time && isBackend(resolveUrl(address))) adoptServerTime(time, sent.time, 1000)
    const body = (await response.json()) as T
    noteOnline()
    return body
  } catch (error) {
    if (error instanceof RequestFailure) throw error
    throw new RequestFailure(
      sent.abort.signal.aborted ? `${address} took too long` : `No response from ${address}`,
      undefined,
      error,
    )
  } finally {
    clearTimeout(timer)
  }
}

const visitorId = () => getStorage<{ id?: string }>('userInfo')?.id

async function request<T>(method: Method, address: string, body?: Body, options: RequestOptions = {}) {
  const obstacle = findObstacle()
  if (obstacle) return obstacle
  const silent = isPrefetching
  const url = resolveUrl(address)
  const sentToken = tokenFor(url)
  const asker = isStaff(url) ? undefined : visitorId()
  const envelope = closeGaps(await requestJson<Envelope<T>>(method, address, body, options.custom?.token))
  // This came from a proxy or the like, not from the back end. The outcome is unknown: an order may have been placed.
  if (!isRecord(envelope)) throw new RequestFailure(`No envelope from ${address}`)
  // Another visitor has signed in since: the pages that asked are gone, and the response must not be kept or shown.
  if (asker && (visitorId() ?? asker) !== asker) return new Promise<never>(() => {})
  if (envelope.errorCode === SUCCESS || !envelope.message) return envelope
  if (!silent) tellRefusal(envelope, url, sentToken, options)
  throw markExpected(envelope)
}

/** Tells the visitor why a request was refused, or prompts for the sign-in. `sentToken` is the request's token. */
export function tellRefusal(
  envelope: Envelope<unknown>,
  url: URL,
  sentToken: string,
  { custom }: RequestOptions = {},
): void {
  if (isBackend(url) && wantsSignIn(envelope)) {
    if (custom?.token !== undefined) return
    const token = tokenFor(url)
    // A late response to the previous session must not end the new one.
    if (!token || token === sentToken) sessionExpired(isStaff(url))
  } else if (!custom?.hideToast && envelope.message) {
    showToast(envelope.message)
  }
}

/**
 * The client for the operator's back end. Resolves with the envelope. If the back end refuses, tells the visitor and
 * rejects with the envelope. If there is no usable response, rejects with a `RequestFailure`.
 */
export const $http = {
  post: <T = unknown>(address: string, body?: Body, options?: RequestOptions): Promise<Envelope<T>> =>
    request<T>('POST', address, body, options),

  get: <T = unknown>(address: string, options?: RequestOptions): Promise<Envelope<T>> =>
    request<T>('GET', address, undefined, options),

  /** Posts, and resolves with the data, which may be missing. Rejects unless the request succeeded. */
  async ask<T = unknown>(address: string, body?: Body, options?: RequestOptions): Promise<T | null | undefined> {
    const envelope = await request<T>('POST', address, body, options)
    if (envelope.errorCode !== SUCCESS) throw markExpected(envelope)
    return envelope.data
  },

  /** Posts, and resolves with the data. Rejects if there is none, so that a page can offer a retry. */
  async load<T>(address: string, body?: Body, options?: RequestOptions): Promise<T> {
    const envelope = await request<T>('POST', address, body, options)
    if (envelope.errorCode !== SUCCESS || envelope.data == null) throw markExpected(envelope)
    return envelope.data
  },
}
