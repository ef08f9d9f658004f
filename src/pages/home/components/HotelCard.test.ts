import { createPinia } from 'pinia'
import { createApp, h, nextTick } from 'vue'
import { afterEach, beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { installGlobals } from '@/globals'
import { useStore } from '@/store'
import { followDay } from '@/utils/dates'
import { vendor } from '../../../../sandbox/server'
import { answerFetch } from '../../../../sandbox/server/testing'
import HotelCard from './HotelCard.vue'

beforeEach(() =>
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      observe() {}
      unobserve() {}
    },
  ),
)
afterEach(() => vi.unstubAllGlobals())

const hotels = (length: number) =>
  Array.from({ length }, (_, index) => ({
    hotelCode: `${101 + index}`,
    hotelGroupCode: 'G',
    descript: `Hotel ${index + 1}`,
  }))

function mount(list: ReturnType<typeof hotels>) {
  const root = document.createElement('div')
  const app = createApp({ render: () => h(HotelCard, { list }) }).use(createPinia())
  installGlobals(app)
  app.mount(root)
  return { root, app }
}

it('requests the prices of all hotels, and shows only those as full that are missing in the response', async () => {
  // The vendor may send codes as numbers. The second hotel costs nothing today, the third has no price, the last one is
  // missing.
  const prices: Record<number, number | null> = { 1: 0, 2: null }
  answerFetch(
    vendor.post<object, { hotelCodes: string; pageSize: number }>('/api/hotel/findHotelByCondition', ({ params }) => ({
      resultInfos: params.hotelCodes
        .split(',')
        .slice(0, params.pageSize)
        .map((code, index) => ({ code: Number(code), priceMin: index in prices ? prices[index] : 100 + index }))
        .slice(0, 11),
    })),
  )
  const { root, app } = mount(hotels(12))
  expect(root.textContent).toBe('')

  await vi.waitFor(() => expect(root.querySelectorAll('.hotels button')).toHaveLength(12))
  await nextTick()
  const texts = [...root.querySelectorAll('.hotels button')].map((hotel) => hotel.textContent)
  expect(texts[1]).toBe('Hotel 2￥0起')
  expect(texts[2]).toBe('Hotel 3')
  expect(texts[10]).toBe('Hotel 11￥110起')
  expect(texts[11]).toBe('Hotel 12已满房')
  app.unmount()
})

it('shows the prices of the card that the member has chosen in the meantime', async () => {
  answerFetch(
    vendor.post<object, { cardLevel?: string }>('/api/hotel/findHotelByCondition', ({ params }) => ({
      resultInfos: [{ code: '101', priceMin: params.cardLevel === 'V2' ? 88 : 100 }],
    })),
  )
  const { root, app } = mount(hotels(1))
  await vi.waitFor(() => expect(root.textContent).toContain('￥100起'))
  useStore().setMxMemberCardInfo({ cardNo: '62', cardLevel: 'V2' })
  await vi.waitFor(() => expect(root.textContent).toContain('￥88起'))
  app.unmount()
})

it('shows the prices of the next night if the app stays open past midnight', async () => {
  onTestFinished(() => void vi.useRealTimers())
  vi.setSystemTime('2030-05-01T23:59:00+08:00')
  followDay()
  const prices: Record<string, number> = { '2030-05-01': 68, '2030-05-02': 102 }
  answerFetch(
    vendor.post<object, { fromDate: string }>('/api/hotel/findHotelByCondition', ({ params }) => ({
      resultInfos: [{ code: '101', priceMin: prices[params.fromDate] }],
    })),
  )
  const { root, app } = mount(hotels(1))
  await vi.waitFor(() => expect(root.textContent).toContain('￥68起'))
  vi.setSystemTime('2030-05-02T00:00:01+08:00')
  followDay()
  await vi.waitFor(() => expect(root.textContent).toContain('￥102起'))
  app.unmount()
})
