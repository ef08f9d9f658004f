import { defineComponent } from 'vue'
import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { Lost } from './errors'
import { back, open, relaunch } from './nav'
import { noteOnline } from './network'
import { useRetries } from './retries'
import { startPages } from './testing'

const PAGE = '/pages/search/main'
let retries: ReturnType<typeof useRetries>
const noResponse = new Lost('No response')

/** Fails each time. Returns how often it was called. */
function keepFailing(error: unknown = noResponse) {
  const load = vi.fn(() => {
    retries.begin()
    retries.retryLater(error, load)
  })
  load()
  return () => load.mock.calls.length
}

beforeAll(() =>
  startPages({
    [PAGE]: defineComponent(() => {
      retries = useRetries()
      return () => 'a page'
    }),
  }),
)
beforeEach(async () => {
  await relaunch(PAGE)
  vi.useFakeTimers()
})
afterEach(() => void vi.useRealTimers())

it('retries after pauses that grow up to a minute, until the page closes', async () => {
  const count = keepFailing()
  const counts = []
  for (const seconds of [2.9, 0.2, 6, 12, 24, 48, 60, 60]) {
    await vi.advanceTimersByTimeAsync(seconds * 1000)
    counts.push(count())
  }
  expect(counts).toEqual([1, 2, 3, 4, 5, 6, 7, 8])
  vi.useRealTimers()
  await relaunch('/pages/home/main')
  vi.useFakeTimers()
  await vi.advanceTimersByTimeAsync(600_000)
  expect(count()).toBeLessThanOrEqual(8)
})

it.each([
  ['lost', noResponse, [2, 3, 4, 4, 4]],
  ['reported as an error by a server', new Lost('Bad gateway', 502), [1, 1, 1, 1, 1]],
])('retries what was %s at most a few times because other responses arrive', (_, error, expected) => {
  const count = keepFailing(error)
  expect(
    expected.map(() => {
      noteOnline()
      return count()
    }),
  ).toEqual(expected)
})

it('waits no longer because other responses have arrived, and retries at once whenever the network is back', async () => {
  const count = keepFailing()
  for (let response = 0; response < 5; response++) noteOnline()
  await vi.advanceTimersByTimeAsync(3000)
  expect(count()).toBe(5)
  // The visitor is in a tunnel.
  await vi.advanceTimersByTimeAsync(600_000)
  const before = count()
  noteOnline()
  expect(count()).toBe(before + 1)
})

it.each([new Lost('Not found', 404), { errorCode: 'B0001' }, new TypeError()])('doesn’t retry %o', async (error) => {
  const count = keepFailing(error)
  noteOnline()
  await vi.advanceTimersByTimeAsync(600_000)
  expect(count()).toBe(1)
})

it.each([502, 429, 408])('retries a request that a server has answered with %i, after a pause', async (status) => {
  const count = keepFailing(new Lost('Not now', status))
  await vi.advanceTimersByTimeAsync(3000)
  expect(count()).toBe(2)
})

it('lets the page in front go first when the network works again', async () => {
  const count = keepFailing()
  vi.useRealTimers()
  await open('/pages/article/main')
  vi.useFakeTimers()
  noteOnline()
  expect(count()).toBe(1)
  await vi.advanceTimersByTimeAsync(3000)
  expect(count()).toBe(2)
  vi.useRealTimers()
  await back()
})
