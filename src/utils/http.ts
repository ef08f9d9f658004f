import { markExpected } from '@/kit/errors'
import { getStorage } from '@/kit/storage'
import { showToast } from '@/kit/ui'
import { adoptServerTime } from '@/utils/dates'
import { closeGaps, isRecord } from '@/utils/oddAnswers'
import { isOurs, isStaff, resolveUrl, send, sendPrefetch, tokenFor } from '@/utils/wire'
import type { Body, Method } from '@/utils/wire'

export { sessionHeaders } from '@/utils/wire'

/** The body of every answer of the back end. */
export interface Envelope<T> {
  /** "00000" on success. An error without a message resolves too: look here before you say that something worked. */
  errorCode: string
  message?: string
  data?: T | null
}

/** One page of a query that sent `pageNo` (from 1) and `pageSize`. */
export interface Page<T> {
  records: T[]
  /** How many there are on all pages. */
  total: number
}

export interface RequestOptions {
  custom?: {
    /** The caller deals with a failure itself, or leaves it unseen. */
    hideToast?: boolean
    /** Asks for the session of this token, not for the phone's own. Where it has ended, the caller asks for the sign-in. */
    token?: string
  }
}

/** No usable answer: no network, too late, or a status other than success. The visitor hasn't been told. */
export class RequestFailure extends Error {
  constructor(
    message: string,
    readonly status?: number,
    readonly cause?: unknown,
  ) {
    super(message)
    markExpected(this)
  }
}

export const TIMEOUT_MS = 60_000
const EXPIRED = ['00002', '00003', '00014']
/** Whether something was refused because nobody is signed in, or no longer. */
export const wantsSignIn = (error: unknown): boolean =>
  EXPIRED.includes((error as Partial<Envelope<unknown>> | undefined)?.errorCode ?? '')

let sessionExpired: (staff: boolean) => void = () => {}
/** What to do when the back end says that the visitor's, or the staff's, session has ended. */
export function onSessionExpired(run: typeof sessionExpired): void {
  sessionExpired = run
}

let isPrefetching = false
/**
 * Sends the requests that `run` makes for a page that is about to open: the page's own, equal ones take the answers
 * over. If something goes wrong the visitor learns of it from the page.
 */
export function asPrefetch<T>(run: () => T): T {
  isPrefetching = true
  try {
    return run()
  } finally {
    isPrefetching = false
  }
}

const waiting = new Set<() => void>()

/** Runs once, when the network carries answers again: `noteNetwork` says so. */
export const whenAnswered = (run: () => void): void => void waiting.add(run)

export function noteNetwork(): void {
  const runs = [...waiting]
  waiting.clear()
  for (const run of runs) run()
}

/** Asks any address for JSON as it stands. Rejects with a `RequestFailure`. */
export async function requestJson<T>(method: Method, address: string, body?: Body, token?: string): Promise<T> {
  const sent = (isPrefetching ? sendPrefetch : send)(method, address, body, token)
  const timer = setTimeout(() => sent.abort.abort(), TIMEOUT_MS)
  try {
    const response = await sent.response
    if (!response.ok) throw new RequestFailure(`${response.status} from ${address}`, response.status)
    const time = Date.parse(response.headers.get('date') ?? '')
    // The header has whole seconds. A GET may be answered from the browser's store.
    if (method === 'POST' && time && isOurs(resolveUrl(address))) adoptServerTime(time, sent.time, 1000)
    const answer = (await response.json()) as T
    noteNetwork()
    return answer
  } catch (error) {
    if (error instanceof RequestFailure) throw error
    throw new RequestFailure(
      sent.abort.signal.aborted ? `${address} took too long` : `No answer from ${address}`,
      undefined,
      error,
    )
  } finally {
    clearTimeout(timer)
  }
}

const visitorId = () => getStorage<{ id?: string }>('userInfo')?.id

async function request<T>(method: Method, address: string, body?: Body, options: RequestOptions = {}) {
  const silent = isPrefetching
  const url = resolveUrl(address)
  const sentToken = tokenFor(url)
  const asker = isStaff(url) ? undefined : visitorId()
  const envelope = closeGaps(await requestJson<Envelope<T>>(method, address, body, options.custom?.token))
  // That was somebody on the way, and nobody knows what the back end has done: an order may be placed all the same.
  if (!isRecord(envelope)) throw new RequestFailure(`No envelope from ${address}`)
  // Somebody else has signed in since: the pages that asked have gone, and nothing of the answer may be kept or shown.
  if (asker && (visitorId() ?? asker) !== asker) return new Promise<never>(() => {})
  if (envelope.errorCode === '00000' || !envelope.message) return envelope
  if (!silent) tellRefusal(envelope, url, sentToken, options)
  throw markExpected(envelope)
}

/** Tells the visitor why something is refused, or asks them to sign in. `sentToken` is whose request it was. */
export function tellRefusal(
  envelope: Envelope<unknown>,
  url: URL,
  sentToken: string,
  { custom }: RequestOptions = {},
): void {
  if (isOurs(url) && wantsSignIn(envelope)) {
    if (custom?.token !== undefined) return
    const token = tokenFor(url)
    // A late answer to the last session must not end the one that has begun since.
    if (!token || token === sentToken) sessionExpired(isStaff(url))
  } else if (!custom?.hideToast && envelope.message) {
    showToast(envelope.message)
  }
}

/**
 * The client of the operator's back end. Resolves with the envelope; rejects with it where the back end refuses,
 * which it has then told the visitor, and with a `RequestFailure` where there is no answer.
 */
export const $http = {
  post: <T = unknown>(address: string, body?: Body, options?: RequestOptions): Promise<Envelope<T>> =>
    request<T>('POST', address, body, options),

  get: <T = unknown>(address: string, options?: RequestOptions): Promise<Envelope<T>> =>
    request<T>('GET', address, undefined, options),

  /** Posts what may have no data as its answer, and resolves with the data. Rejects whatever isn't a success. */
  async ask<T = unknown>(address: string, body?: Body, options?: RequestOptions): Promise<T | null | undefined> {
    const envelope = await request<T>('POST', address, body, options)
    if (envelope.errorCode !== '00000') throw markExpected(envelope)
    return envelope.data
  },

  /** Posts, and resolves with the data itself. Rejects where there is none, so that a page can offer another try. */
  async load<T>(address: string, body?: Body, options?: RequestOptions): Promise<T> {
    const envelope = await request<T>('POST', address, body, options)
    if (envelope.errorCode !== '00000' || envelope.data == null) throw markExpected(envelope)
    return envelope.data
  },
}
