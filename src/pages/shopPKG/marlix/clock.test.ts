import { defineComponent, h, shallowRef } from 'vue'
import { afterEach, expect, it, vi } from 'vitest'
import { open } from '@/kit/nav'
import { startPages } from '@/kit/testing'
import { useVendorClock } from './clock'

afterEach(() => void vi.useRealTimers())

it('adds the time that has really passed to the last time that the vendor has sent', async () => {
  const HOUR = 3_600_000
  const named = shallowRef<string>()
  let now = { value: 0 }
  const page = defineComponent({
    setup() {
      now = useVendorClock(() => named.value)
      return () => h('p')
    },
  })
  startPages({ '/pages/shopPKG/marlix/flash': page })
  await open('/pages/shopPKG/marlix/flash')
  await vi.waitFor(() => expect(now.value).toBeGreaterThan(0))

  vi.useFakeTimers({ now: Date.now(), toFake: ['Date'] })
  const start = Date.UTC(2025, 4, 1, 2)
  named.value = '2025-05-01 10:00:00'
  const since = () => Math.round((now.value - start) / HOUR)
  expect(since()).toBe(0)
  // The phone sleeps, and no seconds are counted in the meantime.
  vi.setSystemTime(Date.now() + 2 * HOUR)
  await vi.waitFor(() => expect(since()).toBe(2), 3000)
  named.value = '2025-05-01 15:00:00'
  expect(since()).toBe(5)
})
