import { markExpected } from '@/kit/errors'
import { checkRequest, RequestFailure, tellRefusal, TIMEOUT_MS } from './http'
import type { Envelope } from './http'
import { buildRequest, resolveUrl, tokenFor } from './wire'
import type { Body } from './wire'

/**
 * Posts, and yields the text of the response as it arrives, for a `for await` loop. If the back end refuses, it sends
 * an envelope in place of the text: the refusal is shown and thrown as by `$http`. In a file of its own, as the home
 * tab doesn't need it.
 */
export async function* streamText(
  address: string,
  body: Body,
  headers: Record<string, string> = {},
): AsyncGenerator<string> {
  await checkRequest()
  const url = resolveUrl(address)
  const sentToken = tokenFor(url)
  let envelope = ''
  let isAnswer = false
  for await (const text of readPieces(address, body, headers)) {
    isAnswer ||= /^\s*[^\s{]/.test(envelope + text)
    if (isAnswer) yield text
    else envelope += text
  }
  if (isAnswer || !envelope.trim()) return
  const refusal = JSON.parse(envelope) as Envelope<unknown>
  tellRefusal(refusal, url, sentToken)
  throw markExpected(refusal)
}

/** Yields the text of a response piece by piece as it arrives. The timeout starts again with each piece. */
async function* readPieces(address: string, body: Body, headers: Record<string, string>): AsyncGenerator<string> {
  const abort = new AbortController()
  async function inTime<T>(work: Promise<T>): Promise<T> {
    const timer = setTimeout(() => abort.abort(), TIMEOUT_MS)
    try {
      return await work
    } catch (cause) {
      throw new RequestFailure(`The response from ${address} broke off`, undefined, cause)
    } finally {
      clearTimeout(timer)
    }
  }

  const [url, init] = buildRequest('POST', address, body)
  try {
    const response = await inTime(
      fetch(url, { ...init, headers: { ...init.headers, ...headers }, signal: abort.signal }),
    )
    if (!response.ok || !response.body) throw new RequestFailure(`${response.status} from ${address}`, response.status)
    const reader = response.body.getReader()
    const decoder = new TextDecoder()
    for (let piece = await inTime(reader.read()); !piece.done; piece = await inTime(reader.read())) {
      // A character may be split over two pieces.
      yield decoder.decode(piece.value, { stream: true })
    }
  } finally {
    // Ends the request if the caller stops reading early.
    abort.abort()
  }
}
