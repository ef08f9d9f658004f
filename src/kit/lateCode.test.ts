import { beforeEach, expect, it, vi } from 'vitest'
import { importFetched } from './lateCode'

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
    return new Response('', { status: gone.has(file) ? 404 : 200 })
  })
})

it.each([
  ['lost', lost],
  ['not served', gone],
])('imports nothing while one of its files is %s, and asks again for that one alone', async (state, missing) => {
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
