import { createPinia, setActivePinia } from 'pinia'
import { defineComponent, effectScope, h, nextTick } from 'vue'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { app } from '../../../sandbox/server'
import { answerFetch } from '../../../sandbox/server/testing'
import { open, relaunch, runHooks, top } from '@/kit/nav'
import { startPages } from '@/kit/testing'
import { earlyAndLate } from '@/kit/turns'
import { useStore } from '@/store'
import { $http, RequestFailure } from './http'
import { usePagedList } from './usePagedList'
import type { PageResponse, PageQuery } from './usePagedList'
import { useRequest } from './useRequest'

interface Asked {
  query: PageQuery
  answer: (answer: PageResponse<number>) => void
  refuse: (reason?: unknown) => void
}

const asked: Asked[] = []
let paged: ReturnType<typeof usePagedList<number>>
let active = true

const ListPage = defineComponent(() => {
  const send = (query: PageQuery) =>
    new Promise<PageResponse<number>>((answer, refuse) => asked.push({ query, answer, refuse }))
  paged = usePagedList(send, { pageSize: 2, active: () => active })
  return () => h('ul')
})

beforeAll(() => startPages({ '/pages/search/main': ListPage }))
beforeEach(async () => {
  asked.length = 0
  active = true
  await relaunch('/pages/home/main')
  await open('/pages/search/main')
})

const settle = async () => {
  await new Promise((resolve) => setTimeout(resolve))
  await nextTick()
}
const reachBottom = () => runHooks(top.value!, 'reachBottom')

it('loads more at the bottom until the list is complete, from the back end and from the vendor', async () => {
  void paged.reload()
  reachBottom()
  expect(asked).toHaveLength(1)
  asked[0]!.answer({ records: [1, 2], total: 5 })
  await settle()
  active = false
  reachBottom()
  active = true
  expect(asked).toHaveLength(1)
  reachBottom()
  asked[1]!.answer({ datas: [3, 4], totalRows: 5 })
  await settle()
  reachBottom()
  expect(asked.map(({ query }) => [query.pageNo, query.firstResult])).toEqual([
    [1, 0],
    [2, 2],
    [3, 4],
  ])
  asked[2]!.answer({ datas: [5], totalRows: 5 })
  await settle()
  reachBottom()
  expect(asked).toHaveLength(3)
  expect([paged.list.value, paged.finished.value]).toEqual([[1, 2, 3, 4, 5], true])
})

it('skips no page if the service sends larger ones than requested', async () => {
  void paged.reload()
  asked[0]!.answer({ records: [1, 2, 3, 4, 5], total: 7 })
  await settle()
  reachBottom()
  expect(asked[1]!.query.pageNo).toBe(2)
})

it('requests the same page again if it didn’t arrive', async () => {
  void paged.reload()
  asked[0]!.answer({ records: [1, 2], total: 4 })
  await settle()
  reachBottom()
  asked[1]!.refuse()
  await settle()
  expect([paged.list.value, Boolean(paged.error.value)]).toEqual([[1, 2], true])
  void paged.loadMore()
  expect(asked[2]!.query.pageNo).toBe(2)
})

it('resolves `restart` with false if another list was chosen while its second page was pending', async () => {
  Object.defineProperty(document.querySelector('.page:last-child .page-scroller'), 'clientHeight', { value: 700 })
  const old = paged.restart()
  asked[0]!.answer({ records: [1, 2], total: 5 })
  await settle()
  expect(asked).toHaveLength(2)
  const now = paged.restart()
  asked[2]!.answer({ records: [3], total: 1 })
  expect(await now).toBe(true)
  asked[1]!.answer({ records: [4, 5], total: 5 })
  expect(await old).toBe(false)
})

it('ignores the responses for another tab, and keeps the list if a reload fails', async () => {
  const [old, now] = [paged.restart(), paged.restart()]
  asked[1]!.answer({ records: [2], total: 1 })
  await settle()
  asked[0]!.answer({ records: [1], total: 1 })
  expect(await Promise.all([old, now])).toEqual([false, true])
  expect(paged.list.value).toEqual([2])
  void paged.reload()
  asked[2]!.refuse(new Error('no network'))
  await settle()
  expect([paged.list.value, paged.loading.value, paged.empty.value]).toEqual([[2], false, false])
  void paged.restart()
  expect([paged.list.value, paged.empty.value]).toEqual([[], false])
  asked[3]!.answer(null)
  await settle()
  expect([paged.empty.value, paged.finished.value]).toEqual([true, true])
})

it('shows the first response while the same list is being requested again, but none for another list', async () => {
  void paged.restart()
  void paged.replace()
  void paged.refresh()
  asked[0]!.answer({ records: [9], total: 1 })
  await settle()
  expect(paged.list.value).toEqual([])
  asked[1]!.answer({ records: [1, 2], total: 3 })
  await settle()
  expect([paged.list.value, paged.loading.value]).toEqual([[1, 2], true])
  asked[2]!.refuse(new Error('no network'))
  await settle()
  expect([paged.list.value, paged.loading.value, Boolean(paged.error.value)]).toEqual([[1, 2], false, true])
  void paged.loadMore()
  expect(asked[3]!.query.pageNo).toBe(1)
})

it('refreshes all loaded rows in one request, and then loads the page after them', async () => {
  void paged.refresh()
  asked[0]!.answer({ records: [1, 2], total: 3 })
  await settle()
  reachBottom()
  asked[1]!.answer({ records: [3], total: 3 })
  await settle()
  void paged.refresh()
  asked[2]!.refuse()
  await settle()
  expect(paged.list.value).toEqual([1, 2, 3])
  // The retry button below the list refreshes all rows again, although the list was complete.
  void paged.loadMore()
  // Two rows are new.
  asked[3]!.answer({ records: [8, 9, 1, 2], total: 5 })
  await settle()
  reachBottom()
  asked[4]!.answer({ records: [3], total: 5 })
  await settle()
  expect(asked.map(({ query }) => [query.firstResult, query.pageSize])).toEqual([
    [0, 2],
    [2, 2],
    [0, 4],
    [0, 4],
    [4, 2],
  ])
  expect([paged.list.value, paged.finished.value]).toEqual([[8, 9, 1, 2, 3], true])
})

it.each([
  // How many rows the service sends at once, which rows are requested, and what the next page begins with.
  ['in several requests', 100, ['0+84', '84+84', '168+2'], 168],
  ['up to the number of rows that the service sends at once', 50, ['0+84', '50+2'], 50],
])('refreshes a long list %s, without a gap', async (_, most, requests, next) => {
  const answer = ({ query: { pageNo, pageSize }, answer }: Asked) => {
    const first = (pageNo - 1) * pageSize
    const length = Math.min(pageSize, most)
    answer({ records: Array.from({ length }, (_, index) => first + index), total: 300 })
    return settle()
  }
  void paged.reload()
  await answer(asked[0]!)
  while (paged.list.value.length < 168) {
    reachBottom()
    await answer(asked.at(-1)!)
  }
  asked.length = 0
  void paged.refresh()
  for (let index = 0; index < requests.length - 1; index++) await answer(asked[index]!)
  reachBottom()
  await answer(asked.at(-1)!)
  expect(asked.map(({ query }) => `${query.firstResult}+${query.pageSize}`)).toEqual(requests)
  expect(paged.list.value).toEqual(Array.from({ length: next + 2 }, (_, index) => index))
})

it('loads more by itself while the page is shorter than the screen', async () => {
  const scroller = document.querySelector('.page:last-child .page-scroller')!
  Object.defineProperties(scroller, {
    clientHeight: { value: 700 },
    scrollHeight: { get: () => 500 * paged.list.value.length },
  })
  void paged.reload()
  asked[0]!.answer({ records: [1], total: 9 })
  await settle()
  asked[1]!.answer({ records: [2], total: 9 })
  await settle()
  expect(asked).toHaveLength(2)
})

it('shows the response to the newest request, and keeps it if a reload fails', async () => {
  const send = vi.fn((answer: Promise<string>) => answer)
  const { data, error, loading, load } = useRequest(send)
  let late!: (answer: string) => void
  const first = load(new Promise((resolve) => (late = resolve)))
  await load(Promise.resolve('new'))
  late('old')
  await first
  expect(data.value).toBe('new')
  await load(Promise.reject(new Error('no network')))
  expect([data.value, error.value, loading.value]).toEqual(['new', expect.any(Error), false])
})

it.each([
  ['in the order of the requests', [0, 1], ['without distances', 'with distances']],
  ['the other way round', [1, 0], ['with distances', 'with distances']],
])(
  'loads places again once the visitor is located, and shows the best response so far: %s',
  async (_, order, shown) => {
    const answers: (() => void)[] = []
    const { data, load } = useRequest(
      (visitor?: string) =>
        new Promise<string>((resolve) => answers.push(() => resolve(visitor ? 'with distances' : 'without distances'))),
      { acceptEarlier: true },
    )
    let find!: (visitor: string) => void
    void earlyAndLate(new Promise<string>((resolve) => (find = resolve)), load, 0)
    await settle()
    find('here')
    await settle()
    const seen = []
    for (const index of order) {
      answers[index]!()
      await settle()
      seen.push(data.value)
    }
    expect(seen).toEqual(shown)
  },
)

it('waits for the newest request, and returns whether it has succeeded', async () => {
  const answers: ((answer: string) => void)[] = []
  const scope = effectScope()
  const { load, clear } = scope.run(() => useRequest(() => new Promise<string>((resolve) => answers.push(resolve))))!
  const settled = vi.fn()
  const first = load()
  void first.then(settled)
  const second = load()
  answers[0]!('old')
  await settle()
  expect(settled).not.toHaveBeenCalled()
  answers[1]!('new')
  expect(await Promise.all([first, second])).toEqual([true, true])

  const cleared = load()
  clear()
  const left = load()
  scope.stop()
  expect(await Promise.all([cleared, left])).toEqual([false, false])
})

it('retries what the network has lost, leaves the page as it is until then, and goes on by `afterRetry`', async () => {
  vi.useFakeTimers()
  const send = vi.fn<() => Promise<string>>().mockRejectedValue(new RequestFailure('no network'))
  const afterRetry = vi.fn()
  const { data, error, load } = useRequest(send, { afterRetry })
  await load()
  const shown = error.value
  send.mockRejectedValueOnce(new RequestFailure('again')).mockResolvedValue('here')
  await vi.advanceTimersByTimeAsync(3000)
  expect([error.value === shown, send.mock.calls.length]).toEqual([true, 2])
  await vi.advanceTimersByTimeAsync(6000)
  expect([data.value, error.value]).toEqual(['here', undefined])
  await load()
  expect(afterRetry).toHaveBeenCalledOnce()
  vi.useRealTimers()
})

it('replaces a pending retry by a newer request', async () => {
  vi.useFakeTimers()
  const send = vi.fn<() => Promise<string>>().mockRejectedValueOnce(new RequestFailure('no network'))
  const { load } = useRequest(send.mockResolvedValue('here'))
  await load()
  await load()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(send).toHaveBeenCalledTimes(2)
  vi.useRealTimers()
})

it('requests again after the sign-in what was refused without a session, but nothing else', async () => {
  setActivePinia(createPinia())
  const store = useStore()
  store.setToken('')
  const refuse = (errorCode: string) => vi.fn(() => Promise.reject({ errorCode, message: '请先登录' }))
  const [own, other] = [refuse('00002'), refuse('B0001')]
  await Promise.all([useRequest(own).load(), useRequest(other).load()])
  store.setToken('t1')
  await settle()
  // Don't retry forever if the refusal stays.
  store.setToken('t2')
  await settle()
  expect([own.mock.calls.length, other.mock.calls.length]).toEqual([2, 1])
})

it('reloads data that may be outdated by itself once the network is back', async () => {
  answerFetch(app.post('/fine', () => null))
  const send = vi.fn(() => Promise.resolve('old'))
  const { data, load } = useRequest(send)
  await load()
  send.mockRejectedValueOnce(new RequestFailure('no network')).mockResolvedValue('new')
  expect([await load(), data.value]).toEqual([false, 'old'])
  await $http.post('/fine')
  await vi.waitFor(() => expect(data.value).toBe('new'))
})

it('reloads rows that may be outdated by itself once the network is back', async () => {
  answerFetch(app.post('/fine', () => null))
  void paged.reload()
  asked[0]!.answer({ records: [1, 2], total: 3 })
  await settle()
  reachBottom()
  asked[1]!.answer({ records: [3], total: 3 })
  await settle()
  // The visitor has cancelled an order, and the network fails before the list has reloaded.
  void paged.reload()
  asked[2]!.refuse(new RequestFailure('no network'))
  await settle()
  expect(asked).toHaveLength(3)
  await $http.post('/fine')
  // All rows, as the visitor may have scrolled down to the last one since.
  expect(asked[3]!.query).toMatchObject({ pageNo: 1, pageSize: 4 })
  asked[3]!.answer({ records: [2, 3], total: 2 })
  await settle()
  expect([paged.list.value, paged.error.value]).toEqual([[2, 3], undefined])
})
