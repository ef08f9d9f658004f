import { expect, it, vi } from 'vitest'
import { getPosition } from '@/kit/location'
import { back, open } from '@/kit/nav'
import { setStorage } from '@/kit/storage'
import { startPages } from '@/kit/testing'
import { useStore } from '@/store'
import { onMoved } from './onMoved'

vi.mock('@/kit/location', async (original) => ({ ...(await original<object>()), getPosition: vi.fn() }))
vi.mock('@/kit/permission', async (original) => ({ ...(await original<object>()), hasPermission: async () => true }))

const town = { latitude: 27.72, longitude: 109.2 }
const mountain = { latitude: 27.97, longitude: 109.64 }

it('reloads the distances of a page only if its visitor returns from elsewhere', async () => {
  const reload = vi.fn()
  const List = { setup: () => (onMoved(reload), () => '') }
  startPages({ '/pages/indexPKG/foods/main': List })
  setStorage('getLocation_permission', 'authorized')
  await open('/pages/indexPKG/foods/main')

  async function returnTo(place: typeof town) {
    useStore().setLocation({ ...town, createTime: 0 })
    vi.mocked(getPosition).mockResolvedValue({ ...place, accuracy: 10 })
    await open('/pages/indexPKG/foodsDetail/main')
    await back()
    await vi.waitFor(() => expect(useStore().cLocation.createTime).toBeGreaterThan(0))
  }
  await returnTo(town)
  expect(reload).not.toHaveBeenCalled()
  await returnTo(mountain)
  await vi.waitFor(() => expect(reload).toHaveBeenCalledOnce())
})
