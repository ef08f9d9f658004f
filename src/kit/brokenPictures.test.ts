import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { noteOnline } from './network'
import { retryPicture } from './brokenPictures'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it('reloads all pictures that show the same file, and gives up after three times', () => {
  const retried = vi.fn()
  for (let round = 1; round <= 4; round++) {
    for (let picture = 0; picture < 5; picture++) retryPicture('/logo.png', retried)
    vi.advanceTimersByTime(60_000)
    noteOnline()
  }
  expect(retried).toHaveBeenCalledTimes(15)
})
