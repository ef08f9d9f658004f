import { beforeAll, expect, it, vi } from 'vitest'
import places from '../../../../sandbox/places'
import { answerFetch } from '../../../../sandbox/server/testing'
import { scenicAreas } from '../../../../sandbox/world'
import { relaunch } from '@/kit/nav'
import { startPages } from '@/kit/testing'
import { useStore } from '@/store'
import type { City } from '@/store'
import Recommend from './Recommend.vue'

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
