import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { noteOnline } from './network'
import { retryPicture } from './brokenPictures'

const load = vi.fn<(url: string) => boolean>()
class FakeImage {
  onload = () => {}
  onerror = () => {}
  set src(url: string) {
    if (load(url)) this.onload()
    else this.onerror()
  }
}

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('Image', FakeImage)
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

it.each([
  ['shows it wherever it was missing', [false, true], 2, 5],
  ['gives up if it is still missing after three attempts', [], 3, 0],
])('loads a lost picture again when the network works, and %s', async (_, outcomes, loaded, shown) => {
  load.mockReset()
  for (const outcome of outcomes) load.mockReturnValueOnce(outcome)
  const show = vi.fn()
  for (let place = 0; place < 5; place++) retryPicture('/logo.png', show)
  for (let round = 1; round <= 5; round++) {
    // The network returns during the pause before the next attempt.
    noteOnline()
    await vi.advanceTimersByTimeAsync(60_000)
    expect(load).toHaveBeenCalledTimes(Math.min(round, loaded))
    expect(show).toHaveBeenCalledTimes(round < loaded ? 0 : shown)
  }
})

it('loads a lost picture again after a pause, even if the page requests nothing else', async () => {
  load.mockReset().mockReturnValue(true)
  const show = vi.fn()
  retryPicture('/map.png', show)
  await vi.advanceTimersByTimeAsync(10_000)
  expect(show).toHaveBeenCalledOnce()
})
