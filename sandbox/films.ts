import { existsSync, readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { pictures, web } from './server'
import type { Ask } from './server'

/**
 * Six short upright videos with a tone each. `picture('film/upright-1.webm')` shows mist, the next ones a waterfall,
 * fireworks, snow, a boat and bamboo. All other names return the same video of mist between hills.
 */
function film(name: string): Uint8Array<ArrayBuffer> {
  const path = fileURLToPath(
    new URL(`./films/${/^upright-\d$/.exec(name.replace('.webm', '')) ?? 'mist'}.webm`, import.meta.url),
  )
  return new Uint8Array(readFileSync(existsSync(path) ? path : path.replace(/[\w-]+\.webm$/, 'mist.webm')))
}

function send({ params, request }: Pick<Ask<{ name: string }>, 'params' | 'request'>): Response {
  const bytes = film(params.name)
  const headers = { 'Content-Type': 'video/webm', 'Accept-Ranges': 'bytes', 'Cache-Control': 'max-age=3600' }
  // Without ranges browsers can't seek in the video.
  const [, from, to] = /^bytes=(\d+)-(\d*)$/.exec(request.headers.get('range') ?? '') ?? []
  if (!from) return new Response(bytes, { headers })
  const end = Math.min(Number(to || Infinity), bytes.length - 1)
  return new Response(bytes.slice(Number(from), end + 1), {
    status: 206,
    headers: { ...headers, 'Content-Range': `bytes ${from}-${end}/${bytes.length}` },
  })
}

export default [
  pictures.get<Response, { name: string }>('film/:name', send),
  // The vendor's videos are in the same folders as its pictures.
  web.get<Response, { name: string }>('vendor/static/:folder/images/:name{.+\\.mp4}', send),
]
