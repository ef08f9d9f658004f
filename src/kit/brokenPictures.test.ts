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
  ['gives up if it is still missing after four attempts', [], 4, 0],
])('loads a lost picture again when the network works, and %s', async (_, outcomes, loaded, shown) => {
  load.mockReset()
  for (const outcome of outcomes) load.mockReturnValueOnce(outcome)
  const show = vi.fn()
  for (let place = 0; place < 5; place++) retryPicture('/logo.png', show)
  for (let round = 1; round <= 5; round++) {
    // The network returns during the pause before the next attempt.
    noteOnline()
    await vi.advanceTimersByTimeAsync(20_000)
    expect(load).toHaveBeenCalledTimes(Math.min(round, loaded))
    expect(show).toHaveBeenCalledTimes(round < loaded ? 0 : shown)
  }
})

it('loads a picture again that was lost twice, even if the page requests nothing else', async () => {
  load.mockReset().mockReturnValueOnce(false).mockReturnValue(true)
  const show = vi.fn()
  retryPicture('/map.png', show)
  await vi.advanceTimersByTimeAsync(40_000)
  expect(show).toHaveBeenCalledOnce()
})

it('still loads a picture again when the network returns after a long time', async () => {
  load.mockReset().mockReturnValue(false)
  const show = vi.fn()
  retryPicture('/plan.png', show)
  await vi.advanceTimersByTimeAsync(3600_000)
  load.mockReturnValue(true)
  noteOnline()
  await vi.advanceTimersByTimeAsync(0)
  expect(show).toHaveBeenCalledOnce()
})
