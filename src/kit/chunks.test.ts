import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { CodeGone, importFetched, reloadFor } from './chunks'

const importer = 'https://app.test/assets/start.js'
const asked: string[] = []
const lost = new Set<string>()
const gone = new Set<string>()

beforeEach(() => {
  asked.length = 0
  vi.stubGlobal('fetch', async (url: string) => {
    const file = url.split('/').pop()!
    asked.push(file)
    if (lost.has(file)) throw new TypeError('Failed to fetch')
    return new Response('code', { status: gone.has(file) ? 404 : 200 })
  })
})

afterEach(() => void vi.useRealTimers())

it.each([
  ['lost', lost],
  ['not served', gone],
])('doesn’t import a page if one of its files is %s, and retries only that file', async (state, missing) => {
  const files = [`./page ${state}.js`, `./shared ${state}.js`]
  const shared = encodeURI(`shared ${state}.js`)
  const run = vi.fn(async () => 'the page')
  missing.add(shared)
  await expect(importFetched(run, files, importer)).rejects.toThrow()
  expect(run).not.toHaveBeenCalled()

  missing.clear()
  asked.length = 0
  expect(await importFetched(run, files, importer)).toBe('the page')
  expect(asked).toEqual([shared])
})

it('throws `CodeGone` for a missing file, unless a reload has brought the same release again', async () => {
  const reload = vi.spyOn(location, 'reload').mockImplementation(() => {})
  gone.add('old.js')
  const load = () => importFetched(async () => 'the page', ['./old.js'], importer).catch((error: Error) => error)
  const failure = await load()
  expect(failure).toBeInstanceOf(CodeGone)
  reloadFor(failure)
  expect(reload).toHaveBeenCalledOnce()
  expect(await load()).not.toBeInstanceOf(CodeGone)
})

it('aborts and retries a file that has stalled, but waits while another file is still arriving', async () => {
  vi.useFakeTimers()
  const bodies: Record<string, ReadableStreamDefaultController<Uint8Array>> = {}
  vi.stubGlobal('fetch', (url: string, { signal }: RequestInit) => {
    const file = url.split('/').pop()!
    asked.push(file)
    return new Promise((answer, fail) => {
      signal!.addEventListener('abort', () => {
        fail(signal!.reason)
        bodies[file]?.error(signal!.reason)
      })
      if (file === 'large.js') answer(new Response(new ReadableStream({ start: (body) => void (bodies[file] = body) })))
    })
  })
  const outcome = vi.fn()
  const load = () =>
    importFetched(async () => 'the page', ['./large.js', './small.js'], importer).then(outcome, outcome)

  void load()
  for (let pieces = 0; pieces < 6; pieces++) {
    await vi.advanceTimersByTimeAsync(10_000)
    bodies['large.js']!.enqueue(new Uint8Array(1))
  }
  await vi.advanceTimersByTimeAsync(10_000)
  expect(outcome).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(10_000)
  expect(outcome).toHaveBeenCalledWith(expect.any(Error))

  asked.length = 0
  void load()
  expect(asked).toEqual(['large.js', 'small.js'])
})
