import { h, ref } from 'vue'
import { getActivePinia } from 'pinia'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import shell from '../../../sandbox/shell'
import { app } from '../../../sandbox/server'
import { answerFetch } from '../../../sandbox/server/testing'
import { areas } from '../../../sandbox/world'
import { open, relaunch } from '@/kit/nav'
import { startPages } from '@/kit/testing'
import { useStore } from '@/store'
import type { City } from '@/store'
import type { AreasWithWeather, AreaWeather } from '@/utils/globalMethods/cities'
import AreaPicker from './AreaPicker.vue'
import CheckCity from './CheckCity.vue'

let check: InstanceType<typeof CheckCity>
const emitted: string[] = []
const covered = ref(false)
const Page = () => [
  h(AreaPicker, {
    onSetEnd: () => emitted.push('setEnd'),
    onFailed: () => emitted.push('failed'),
    onClose: () => emitted.push(`closed in ${useStore().city.name}`),
  }),
  h(CheckCity, {
    ref: (instance) => (check = (instance as typeof check) ?? check),
    covered: covered.value,
    onChange: () => emitted.push('change'),
  }),
]

const settle = () => new Promise((resolve) => setTimeout(resolve, 50))
const banner = () => document.querySelector('.check-city')?.textContent
/** Places the visitor at a position that is still recent. */
const standAt = ({ latitude, longitude }: { latitude: number; longitude: number }) =>
  useStore().setLocation({ latitude, longitude, createTime: Date.now() })
const [first, second] = areas as [(typeof areas)[0], (typeof areas)[0]]

beforeAll(() => startPages({ '/pages/shop/main': Page as never }))
beforeEach(async () => {
  answerFetch(...shell)
  await relaunch('/pages/home/main')
  useStore().setCity({})
  // As after a restart of the app.
  Object.assign(getActivePinia()!.state.value.checkCity ?? {}, { doneOn: '' })
  emitted.length = 0
  await open('/pages/shop/main')
  await vi.waitFor(() => expect(emitted).toEqual(['setEnd']))
})

it('chooses an area for a visitor who has none, and keeps one that they have chosen', async () => {
  expect(useStore().city).toMatchObject({ name: first.name, value: first.id, boundaryStatus: 0 })
  expect(emitted).toEqual(['setEnd'])

  useStore().setCity({ ...useStore().cityList[1] })
  await relaunch('/pages/shop/main')
  await settle()
  expect(useStore().city.name).toBe(second.name)
  expect(emitted).toEqual(['setEnd'])
})

it('chooses the area in front before it emits “close”', async () => {
  useStore().setCity({ areaCode: 'abolished' } as City)
  const button = document.querySelector<HTMLElement>('.area-picker')!
  button.click()
  await settle()
  button.click()
  await settle()
  expect(emitted).toEqual(['setEnd', `closed in ${first.name}`])
})

it('offers the area where the visitor is, only once a day', async () => {
  standAt(second)
  covered.value = true
  await check.checkCity()
  await settle()
  expect(banner()).toBeUndefined()
  covered.value = false
  await settle()
  expect(banner()).toBe(`当前位置显示你在"${second.name}"切换到${second.name}`)
  document.querySelector<HTMLElement>('.check-city button')!.click()
  expect(useStore().city.name).toBe(second.name)
  expect(emitted).toEqual(['setEnd', 'change'])

  standAt(first)
  await check.checkCity()
  await settle()
  expect(banner()).toBeUndefined()

  vi.useFakeTimers({ now: Date.now() + 86_400_000, toFake: ['Date'] })
  standAt(first)
  await check.checkCity()
  vi.useRealTimers()
  await settle()
  expect(banner()).toContain(first.name)
})

it('keeps the chosen area if the visitor is in none of the areas', async () => {
  useStore().setCity({ ...useStore().cityList[1] })
  standAt({ latitude: 39.9, longitude: 116.4 })
  await check.checkCity()
  await settle()
  expect(useStore().city.name).toBe(second.name)
  expect(banner()).toBeUndefined()
  expect(emitted).toEqual(['setEnd'])
})

it.each([
  ['the first known one if the proposed one has no record', [{}, { areaInfoEntity: second }], second.name, 'setEnd'],
  ['none if there are no areas, and emits “failed”', [], undefined, 'failed'],
])('chooses an area: %s', async (_, entries, name, event) => {
  const answer = { areaWeatherVoList: entries as AreaWeather[], currentIndex: 0 }
  answerFetch(app.post<AreasWithWeather>('/areaInfo/queryForPageWithWeather', () => answer))
  useStore().setCity({})
  emitted.length = 0
  await relaunch('/pages/shop/main')
  await vi.waitFor(() => expect(emitted).toEqual([event]))
  expect(useStore().city.name).toBe(name)
})
