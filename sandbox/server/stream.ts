import { setTimeout as wait } from 'node:timers/promises'
import { toText } from './addresses'

/** An answer that arrives piece by piece: `return stream(['data:{…}', 'data:{…}'])`. Records travel as JSON. */
export function stream(pieces: Iterable<unknown> | AsyncIterable<unknown>, everyMs = 60): Response {
  const encoder = new TextEncoder()
  const body = new ReadableStream({
    async start(controller) {
      for await (const piece of pieces) {
        controller.enqueue(encoder.encode(typeof piece === 'string' ? piece : `data:${toText(piece)}\n\n`))
        await wait(everyMs)
      }
      controller.close()
    },
  })
  return new Response(body, { headers: { 'Content-Type': 'text/event-stream' } })
}
