import { createApp, h, nextTick, reactive } from 'vue'
import { afterEach, beforeEach, expect, it } from 'vitest'
import regions from '../../../sandbox/regions'
import { answerFetch } from '../../../sandbox/server/testing'
import DistPicker from './DistPicker.vue'

let unmount = () => {}
beforeEach(() => void answerFetch(...regions))
afterEach(() => unmount())

/** Renders the picker. `emitted` has its events and their values, the newest last. */
async function draw(given: Record<string, unknown>) {
  const emitted: [string, unknown][] = []
  const props = reactive(given)
  const tell = (event: string) => (value: unknown) => emitted.push([event, JSON.parse(JSON.stringify(value))])
  const root = document.createElement('div')
  const app = createApp({
    render: () =>
      h(DistPicker, {
        ...props,
        onProvince: tell('province'),
        onCity: tell('city'),
        onArea: tell('area'),
        onSelected: tell('selected'),
      }),
  })
  app.mount(root)
  unmount = () => app.unmount()
  await new Promise((resolve) => setTimeout(resolve, 50))
  const buttons = () => [...root.querySelectorAll('button')]
  return {
    emitted,
    props,
    tabs: () => [...root.querySelectorAll('[role=tab]')].map((tab) => tab.textContent!.trim()),
    active: () => root.querySelector('[role=tab][aria-selected=true]')!.textContent!.trim(),
    async tap(...names: string[]) {
      for (const name of names) {
        buttons()
          .reverse()
          .find((button) => button.textContent!.trim() === name)!
          .click()
        await nextTick()
      }
    },
  }
}

it('returns the code of a district in the chosen city, even if other cities have one of that name', async () => {
  const { emitted, tap } = await draw({ type: 'mobile' })
  await tap('江苏省', '徐州市', '鼓楼区')
  expect(emitted).toEqual([
    ['province', { code: '320000', value: '江苏省' }],
    ['city', { code: '320300', value: '徐州市' }],
    ['area', { code: '320302', value: '鼓楼区' }],
    [
      'selected',
      {
        province: { code: '320000', value: '江苏省' },
        city: { code: '320300', value: '徐州市' },
        area: { code: '320302', value: '鼓楼区' },
      },
    ],
  ])
})

it('clears the city and the district if another province is chosen, and emits that', async () => {
  const { emitted, tap, tabs } = await draw({ type: 'mobile', province: '吉林省', city: '吉林市', area: '船营区' })
  expect(tabs()).toEqual(['吉林省', '吉林市', '船营区'])
  await tap('吉林省', '贵州省')
  expect(tabs()).toEqual(['贵州省', '市'])
  const province = { code: '520000', value: '贵州省' }
  expect(emitted).toEqual([
    ['province', province],
    ['city', { value: '市' }],
    ['area', { value: '区' }],
    ['selected', { province, city: { value: '市' }, area: { value: '区' } }],
  ])
})

it.each([
  [{ onlyProvince: true }, ['贵州省'], { province: { code: '520000', value: '贵州省' } }],
  [
    { hideArea: true },
    ['贵州省', '遵义市'],
    { province: { code: '520000', value: '贵州省' }, city: { code: '520300', value: '遵义市' }, area: { value: '区' } },
  ],
])('with %o emits “selected” after %o', async (props, names, selected) => {
  const { emitted, tap } = await draw({ type: 'mobile', ...props })
  await tap(...names)
  expect(emitted.filter(([event]) => event === 'selected')).toEqual([['selected', selected]])
})
