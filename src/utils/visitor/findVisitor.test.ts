import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { getPosition } from '@/kit/location'
import { setStorage } from '@/kit/storage'
import { useStore } from '@/store'
import { findVisitor } from './findVisitor'

vi.mock('@/kit/location', async (original) => ({ ...(await original<object>()), getPosition: vi.fn() }))

const here = { latitude: 27.72, longitude: 109.19, accuracy: 20 }
const MINUTE = 60_000

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'] })
  localStorage.clear()
  setActivePinia(createPinia())
})

it('returns a new position even if another caller has waited for it since the visitor left the app', async () => {
  setStorage('getLocation_permission', 'authorized')
  let find = () => {}
  vi.mocked(getPosition).mockReturnValue(new Promise((resolve) => (find = () => resolve(here))))
  const first = findVisitor({ now: true })
  await vi.waitFor(() => expect(getPosition).toHaveBeenCalled())
  vi.setSystemTime(Date.now() + 10 * MINUTE)
  const second = findVisitor({ now: true })
  find()
  expect(await Promise.all([first, second])).toEqual([here, here])
})

it('returns no position from another day after a refusal', async () => {
  useStore().setLocation({ ...here, createTime: Date.now() - 1440 * MINUTE })
  setStorage('location_refuse_time', Date.now() - MINUTE)
  expect(await findVisitor()).toBeUndefined()
})
