import { beforeAll, expect, it, vi } from 'vitest'
import places from '../../../../sandbox/places'
import { answerFetch } from '../../../../sandbox/server/testing'
import { scenicAreas } from '../../../../sandbox/world'
import { back, open, relaunch } from '@/kit/nav'
import { startPages } from '@/kit/testing'
import { useStore } from '@/store'
import type { City } from '@/store'
import { $getLocation, isLocationAllowed } from '@/utils/globalMethods/phone'
import Recommend from './Recommend.vue'

vi.mock('@/utils/globalMethods/phone', async (original) => ({
  ...(await original<object>()),
  $getLocation: vi.fn(async () => ({})),
  isLocationAllowed: vi.fn(async () => false),
}))

beforeAll(() => startPages({ '/pages/shop/main': Recommend }))

it('shows distances only from where the visitor has been located, and not from the centre of the city', async () => {
  answerFetch(...places)
  const { name, areaCode, latitude, longitude } = scenicAreas[0]!
  useStore().setCity({ areaCode, latitude, longitude } as City)
  await relaunch('/pages/shop/main')
  const text = () => document.querySelector('.recommend')!.textContent
  await vi.waitFor(() => expect(text()).toContain(name))
  expect(text()).not.toMatch(/距您|当前位置/)
  useStore().setLocation({ latitude: latitude + 0.01, longitude })
  await vi.waitFor(() => expect(text()).toContain('距您1km'))
  // The last known position may be from another day.
  useStore().setLocation({ latitude: latitude + 0.03, longitude })
  await vi.waitFor(() => expect(text()).toContain('距您3km'))
})

it('locates a visitor who returns, but only if they have allowed it, and not all the time', async () => {
  answerFetch(...places)
  await relaunch('/pages/shop/main')
  async function returnAfter(minutes: number) {
    await open('/pages/login/main')
    vi.setSystemTime(Date.now() + minutes * 60_000)
    await back()
    await new Promise((resolve) => setTimeout(resolve))
    return vi.mocked($getLocation).mock.calls.length
  }
  expect(await returnAfter(10)).toBe(0)
  vi.mocked(isLocationAllowed).mockResolvedValue(true)
  expect(await returnAfter(10)).toBe(1)
  expect(await returnAfter(1)).toBe(1)
  expect(await returnAfter(10)).toBe(2)
  vi.useRealTimers()
})
