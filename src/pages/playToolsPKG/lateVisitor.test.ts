import { expect, it, vi } from 'vitest'
import { app, hotels } from '../../../sandbox/server'
import { answerFetch } from '../../../sandbox/server/testing'
import { getPosition } from '@/kit/location'
import { relaunch } from '@/kit/nav'
import { setStorage } from '@/kit/storage'
import { startPages } from '@/kit/testing'
import { useStore } from '@/store'
import type { City } from '@/store'
import AroundPage from './around/main.vue'

vi.mock('@/kit/location', async (original) => ({ ...(await original<object>()), getPosition: vi.fn() }))

const ROUTE = '/pages/playToolsPKG/around/main'
const here = { latitude: 27.72, longitude: 109.2 }
const town = { latitude: 27.9, longitude: 109.3 }

it('adds distances once the visitor is located, even in another area, and still loads the next page', async () => {
  vi.spyOn(HTMLElement.prototype, 'clientHeight', 'get').mockReturnValue(800)
  setStorage('getLocation_permission', 'authorized')
  startPages({ [ROUTE]: AroundPage })
  useStore().setCity({ ...town, name: '云隐县' } as City)
  let find = () => {}
  vi.mocked(getPosition).mockReturnValue(new Promise((resolve) => (find = () => resolve({ ...here, accuracy: 10 }))))
  answerFetch(
    app.post<object>('/amap/queryReGeo', () => ({ formatted_address: '霁川市松泉县' })),
    hotels.post<object, { pageNo: number; currentLatitude: unknown }>(
      '/hotelinfo/queryForPageCurrent',
      ({ params: { pageNo, currentLatitude } }) => {
        // The request for the next page is still pending when the visitor is found.
        if (pageNo === 2 && !currentLatitude) return new Promise<object>(() => {})
        const hotel = { hotelName: '客栈', address: '河街1号', distance: currentLatitude ? 3000 : undefined }
        return { records: Array(pageNo === 1 ? 50 : 7).fill(hotel), total: 0 }
      },
    ),
  )
  await relaunch(ROUTE, { tab: 'jd' })
  const cards = () => [...document.querySelectorAll('li .text')]
  await vi.waitFor(() => expect(cards()).toHaveLength(50), 4000)
  document.querySelector('.van-floating-panel__content')!.dispatchEvent(new Event('scroll'))
  find()
  await vi.waitFor(() => expect(cards()).toHaveLength(57))
  expect(cards()[0]!.textContent).toContain('3km')
})
