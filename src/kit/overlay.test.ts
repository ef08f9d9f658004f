import { beforeAll, expect, it, vi } from 'vitest'
import { CodeGone } from './chunks'
import { open } from './nav'
import { loadForPage } from './overlay'
import { startPages } from './testing'
import { layer } from './ui'

beforeAll(() => startPages())

/** A load that the test resolves or rejects. */
function slowly() {
  let answer!: (value: string) => void
  let refuse!: (reason: Error) => void
  const load = vi.fn(() => new Promise<string>((resolve, reject) => ((answer = resolve), (refuse = reject))))
  return { load, answer: (value: string) => answer(value), refuse: (reason: Error) => refuse(reason) }
}

it('loads only one thing at a time over a page, even after more taps, and can retry after a failure', async () => {
  const first = slowly()
  const opened = loadForPage(first.load)
  const second = slowly()
  expect(await loadForPage(second.load)).toBeUndefined()
  expect(second.load).not.toHaveBeenCalled()
  first.refuse(new Error('The network has lost it'))
  await expect(opened).rejects.toThrow('lost')

  const again = loadForPage(second.load)
  second.answer('viewer')
  expect(await again).toBe('viewer')
})

it('reloads the app for code that a release has removed, but only if the visitor agrees and is online', async () => {
  const reload = vi.spyOn(location, 'reload').mockImplementation(() => {})
  for (const [agrees, hasNetwork] of [
    [false, true],
    [true, false],
    [true, true],
  ] as const) {
    vi.stubGlobal('fetch', async () => (hasNetwork ? new Response() : Promise.reject(new TypeError())))
    expect(await loadForPage(() => Promise.reject(new CodeGone('/assets/scanner.js')))).toBeUndefined()
    expect(layer.dialogs[0]?.options.confirmText).toBe('重新加载')
    layer.dialogs[0]!.answer(agrees)
    await new Promise((resolve) => setTimeout(resolve))
    expect(reload).toHaveBeenCalledTimes(Number(agrees && hasNetwork))
  }
})

it('opens nothing if the visitor has left the page, and doesn’t block their next page', async () => {
  const [left, lost, here] = [slowly(), slowly(), slowly()]
  const stalled = loadForPage(left.load)
  await open('/pages/article/main')
  const wanted = loadForPage(here.load)
  left.answer('scanner')
  expect(await stalled).toBeUndefined()
  here.answer('viewer')
  expect(await wanted).toBe('viewer')

  const failing = loadForPage(lost.load)
  await open('/pages/foods/main')
  lost.refuse(new Error('The page has closed'))
  expect(await failing).toBeUndefined()
})
