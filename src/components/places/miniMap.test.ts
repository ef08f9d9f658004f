import { createPinia, setActivePinia } from 'pinia'
import { createApp, h, nextTick, ref } from 'vue'
import { afterEach, expect, it, vi } from 'vitest'
import { answerFetch } from '../../../sandbox/server/testing'
import { app, refuse } from '../../../sandbox/server'
import { installGlobals } from '@/globals'
import { getPosition } from '@/kit/location'
import { setStorage } from '@/kit/storage'
import { useStore } from '@/store'
import type { City, PhoneLocation } from '@/store'
import { searchOptions } from '@/utils/places/searchOptions'
import MiniMap from './MiniMap.vue'

vi.mock('@/kit/location', async (original) => ({ ...(await original<object>()), getPosition: vi.fn() }))

const here = { latitude: 27.72, longitude: 109.2 }
const town = { latitude: 27.9, longitude: 109.3 }
const inTown = { ...town, name: '云隐县' } as City

let unmount = () => {}
afterEach(() => unmount())

/** Renders a map that looks for a visitor at `position`. With `{}` the visitor can't be found. */
function draw({ city = {}, position = here, address = '霁川市云隐县', ...props }: Record<string, unknown> = {}) {
  const sent = answerFetch(
    app.post<{ formatted_address: string }>('/amap/queryReGeo', () =>
      address === null ? refuse('系统繁忙') : { formatted_address: `${address}` },
    ),
  )
  const pinia = createPinia()
  setActivePinia(pinia)
  useStore().setCity(city as City)
  useStore().setLocation({ createTime: Date.now(), ...(position as Partial<PhoneLocation>) } as PhoneLocation)
  const changes: unknown[] = []
  const map = ref<InstanceType<typeof MiniMap>>()
  const view = createApp({
    render: () => h(MiniMap, { ref: map, onChange: (centre) => void changes.push(centre), ...props }),
  }).use(pinia)
  installGlobals(view)
  view.mount(document.createElement('div'))
  unmount = () => view.unmount()
  return { changes, map: map.value!, sent }
}

it.each([
  ['in the chosen city', {}, here],
  ['outside the chosen city', { address: '霁川市松泉县' }, town],
  ['at an unknown address', { address: '' }, town],
  ['outside the chosen city, on a map that ignores it', { address: '霁川市松泉县', cityLocation: false }, here],
  ['outside the chosen city if that has no coordinates', { address: '霁川市松泉县', city: { name: '云隐县' } }, here],
  ['without a chosen city', { city: {} }, here],
  ['at an address that can’t be looked up', { address: null }, here],
  ['who can’t be found', { position: {} }, town],
  ['who can’t be found and has chosen no city', { position: {}, city: {} }, searchOptions.location],
])('emits its centre once for a visitor %s', async (_, situation, centre) => {
  const { changes } = draw({ city: inTown, ...situation })
  await vi.waitFor(() => expect(changes).toEqual([centre]))
})

it.each([
  ['and then the visitor', '霁川市云隐县', [town, here]],
  ['and stays there if the visitor is outside it', '霁川市松泉县', [town]],
])('shows the chosen city while the phone is slow to find the visitor, %s', async (_, address, centres) => {
  setStorage('getLocation_permission', 'authorized')
  let arrive = () => {}
  vi.mocked(getPosition).mockReturnValue(new Promise((resolve) => (arrive = () => resolve({ ...here, accuracy: 10 }))))
  const { changes, sent } = draw({ city: inTown, position: { createTime: 0 }, address })
  await vi.waitFor(() => expect(changes).toEqual([town]), 3000)
  arrive()
  await vi.waitFor(() => expect(sent).toHaveLength(1))
  await new Promise((resolve) => setTimeout(resolve, 50))
  expect(changes).toEqual(centres)
})

it('reports that it can’t find the visitor only after the phone has given up', async () => {
  setStorage('getLocation_permission', 'authorized')
  let giveUp = () => {}
  vi.mocked(getPosition).mockReturnValue(new Promise((_, reject) => (giveUp = () => reject(new Error('Too late')))))
  const { changes, map } = draw({ city: inTown, position: { createTime: 0 } })
  await vi.waitFor(() => expect(changes).toEqual([town]), 3000)
  expect(map.isLost).toBe(false)
  giveUp()
  await vi.waitFor(() => expect(map.isLost).toBe(true))
})

it('emits a new centre that the page sets, and stays there if the visitor is found later', async () => {
  const { changes, map } = draw()
  const { latitude, longitude } = searchOptions.location
  map.setCenter(latitude, longitude)
  map.setCenter(0, longitude)
  map.setCenter(latitude, undefined)
  map.setCenter(27.5, 109.5, false)
  expect(changes).toEqual([])
  map.setCenter(27.5, '109.6')
  const chosen = { latitude: 27.5, longitude: 109.6 }
  expect(changes).toEqual([chosen])
  await new Promise((resolve) => setTimeout(resolve, 50))
  expect(changes).toEqual([chosen])
})

it('starts at the place that the page passes', async () => {
  const { changes, sent } = draw({ start: searchOptions.location, city: inTown })
  await nextTick()
  expect([changes, sent]).toEqual([[searchOptions.location], []])
})
