import { createPinia, setActivePinia } from 'pinia'
import { effectScope } from 'vue'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useStore } from '@/store'
import { useHomeSections } from './useHomeSections'

/** Answers the shortcuts of an area when the test says so, and everything else with nothing. */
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

it('ends on the city that was chosen last, however soon it was chosen and however late others answer', async () => {
  const store = useStore()
  store.setCity({ areaCode: 'A' })
  const { data } = scope.run(useHomeSections)!
  const shown = () => data.iconList?.map(({ name }) => name)

  await vi.advanceTimersByTimeAsync(300)
  store.setCity({ areaCode: 'B' })
  await vi.advanceTimersByTimeAsync(600)
  expect(Object.keys(waiting)).toEqual(['A'])

  // The pause is over.
  await vi.advanceTimersByTimeAsync(200)
  expect(Object.keys(waiting)).toEqual(['A', 'B'])
  answer('B')
  await vi.advanceTimersByTimeAsync(2000)
  expect(shown()).toEqual(['shortcut of B'])
  answer('A')
  await vi.advanceTimersByTimeAsync(2000)
  expect(shown()).toEqual(['shortcut of B'])

  // What belongs to the last city must not stand for one that doesn't answer.
  store.setCity({ areaCode: 'C' })
  await vi.advanceTimersByTimeAsync(0)
  waiting.C!(new Response('', { status: 502 }))
  await vi.advanceTimersByTimeAsync(2000)
  expect(shown()).toEqual([])
})

it('lets nothing push away what already stands, but waits only so long for what belongs above', async () => {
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
