import { createPinia, setActivePinia } from 'pinia'
import { effectScope } from 'vue'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useStore } from '@/store'
import { useHomeSections } from './useHomeSections'

/** The pending requests for shortcuts, by area. `answer` completes one. Other requests get their response at once. */
const waiting: Record<string, (answer: Response) => void> = {}
const json = (data: unknown) => new Response(JSON.stringify({ errorCode: '00000', data }))
const answer = (areaCode: string) => waiting[areaCode]!(json([{ name: `shortcut of ${areaCode}`, icon: '' }]))

let scope = effectScope()
beforeEach(() => {
  scope = effectScope()
  vi.useFakeTimers()
  setActivePinia(createPinia())
  vi.stubGlobal('fetch', async (url: string, { body }: { body: string }) => {
    if (url.endsWith('/scenic/queryForList')) return json([null, { id: '1', name: '云隐山' }])
    if (!url.endsWith('/home-shortcut/queryForList')) return json(null)
    const { areaCode } = JSON.parse(body)
    return new Promise<Response>((resolve) => (waiting[areaCode] = resolve))
  })
})
afterEach(() => {
  scope.stop()
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

it('shows the second of two quickly chosen cities, even if the response for the first one arrives later', async () => {
  const store = useStore()
  store.setCity({ areaCode: 'A' })
  const { data } = scope.run(useHomeSections)!
  const shown = () => data.iconList?.map(({ name }) => name)

  await vi.advanceTimersByTimeAsync(300)
  store.setCity({ areaCode: 'B' })
  await vi.advanceTimersByTimeAsync(600)
  expect(Object.keys(waiting)).toEqual(['A'])

  // The pause between two loads is over.
  await vi.advanceTimersByTimeAsync(200)
  expect(Object.keys(waiting)).toEqual(['A', 'B'])
  answer('B')
  await vi.advanceTimersByTimeAsync(2000)
  expect(shown()).toEqual(['shortcut of B'])
  answer('A')
  await vi.advanceTimersByTimeAsync(2000)
  expect(shown()).toEqual(['shortcut of B'])

  // The data of the last city mustn't be shown for a city whose request fails.
  store.setCity({ areaCode: 'C' })
  await vi.advanceTimersByTimeAsync(0)
  waiting.C!(new Response('', { status: 502 }))
  await vi.advanceTimersByTimeAsync(2000)
  expect(shown()).toEqual([])
})

it('shows a section after those above it, so that nothing moves, but only waits for them for a while', async () => {
  useStore().setCity({ areaCode: 'D' })
  const { data } = scope.run(useHomeSections)!
  const spots = () => data.scenicList.map(({ name }) => name)
  await vi.advanceTimersByTimeAsync(1500)
  expect([data.iconList, spots()]).toEqual([undefined, []])
  answer('D')
  await vi.advanceTimersByTimeAsync(1000)
  expect([data.iconList?.length, spots()]).toEqual([1, ['云隐山']])

  useStore().setCity({ areaCode: 'E' })
  await vi.advanceTimersByTimeAsync(5000)
  expect([data.iconList?.[0]?.name, spots()]).toEqual(['shortcut of D', ['云隐山']])
})

it('retries only the sections that failed, as a weak signal may lose others next time', async () => {
  useStore().setCity({ areaCode: 'F' })
  const { data, failed, retryFailed } = scope.run(useHomeSections)!
  await vi.advanceTimersByTimeAsync(0)
  waiting.F!(new Response('', { status: 502 }))
  await vi.advanceTimersByTimeAsync(2000)
  expect(failed.value).toBeTruthy()

  const others = vi.spyOn(window, 'fetch')
  retryFailed()
  await vi.advanceTimersByTimeAsync(0)
  expect(others).toHaveBeenCalledOnce()
  answer('F')
  await vi.advanceTimersByTimeAsync(2000)
  expect([failed.value, data.iconList?.length]).toEqual([undefined, 1])
})

it('retries a section that the network has lost although another one was refused before', async () => {
  const rest = window.fetch
  const refused = { errorCode: 'B0001', message: '系统维护中' }
  vi.stubGlobal('fetch', async (url: string, options: { body: string }) =>
    url.endsWith('/scenic/queryForList') ? new Response(JSON.stringify(refused)) : rest(url, options),
  )
  useStore().setCity({ areaCode: 'G' })
  const { data, failed } = scope.run(useHomeSections)!
  await vi.advanceTimersByTimeAsync(3500)
  expect(failed.value).toEqual(refused)

  waiting.G!(new Response('', { status: 502 }))
  await vi.advanceTimersByTimeAsync(4000)
  answer('G')
  await vi.advanceTimersByTimeAsync(2000)
  expect(data.iconList?.length).toBe(1)
})
