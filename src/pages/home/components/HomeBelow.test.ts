import { expect, it, vi } from 'vitest'
import { createApp, h, nextTick, shallowReactive } from 'vue'
import type { HomeData, MustHotel } from '../api'
import HomeBelow from './HomeBelow.vue'

const card = vi.hoisted(() => ({ tell: () => {} }))
vi.mock('./HotelCard.vue', () => ({
  default: {
    props: ['list'],
    emits: ['ready'],
    setup: (_: object, { emit }: { emit: (event: string) => void }) => {
      card.tell = () => emit('ready')
      return () => ''
    },
  },
}))
vi.mock('./Recommend.vue', () => ({ default: { render: () => h('input') } }))

it('waits for the prices of the hotels above, but keeps visible sections if the hotels arrive late', async () => {
  const show = (given: Partial<HomeData>) => {
    const data = shallowReactive({
      hotelList: [],
      productLabelList: [],
      routeList: [],
      ...given,
    } as unknown as HomeData)
    const root = document.createElement('div')
    createApp({ render: () => h(HomeBelow, { data }) }).mount(root)
    return { data, field: () => root.querySelector('input') }
  }
  const hotels: MustHotel[] = [{ hotelCode: '1', hotelGroupCode: 'G', descript: '云隐山居' } as MustHotel]

  const quick = show({})
  quick.data.hotelList = hotels
  await nextTick()
  quick.data.vmInfo = null
  await nextTick()
  expect(quick.field()).toBeNull()
  card.tell()
  await nextTick()
  expect(quick.field()).not.toBeNull()

  const late = show({ vmInfo: null })
  const field = late.field()
  expect(field).not.toBeNull()
  late.data.hotelList = hotels
  await nextTick()
  expect(late.field()).toBe(field)
})
