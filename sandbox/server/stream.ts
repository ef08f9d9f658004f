import { setTimeout as wait } from 'node:timers/promises'
import { toText } from './addresses'

const asText = (piece: unknown) => (typeof piece === 'string' ? piece : `data:${toText(piece)}\n\n`)

/**
 * A response that arrives piece by piece: `return stream(['data:{…}', 'data:{…}'])`. Records are sent as JSON, strings
 * and bytes as they are.
 */
export function stream(pieces: Iterable<unknown> | AsyncIterable<unknown>, everyMs = 60): Response {
  const encoder = new TextEncoder()
  const body = new ReadableStream({
    async start(controller) {
      for await (const piece of pieces) {
        controller.enqueue(piece instanceof Uint8Array ? piece : encoder.encode(asText(piece)))
        await wait(everyMs)
      }
      controller.close()
    },
  })
  return new Response(body, { headers: { 'Content-Type': 'text/event-stream' } })
}
