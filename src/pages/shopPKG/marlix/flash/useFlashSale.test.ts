import { defineComponent, h } from 'vue'
import { afterEach, expect, it, vi } from 'vitest'
import { vendor } from '../../../../../sandbox/server'
import { answerFetch } from '../../../../../sandbox/server/testing'
import { open } from '@/kit/nav'
import { startPages } from '@/kit/testing'
import type { FlashEntry, FlashSlot } from '../records'
import { useFlashSale } from './useFlashSale'

afterEach(() => void vi.useRealTimers())

it('shows that a sale has begun even if a response takes longer than the vendor’s grace period', async () => {
  const start = Date.now() + 60_000
  const slot = { id: '1', status: '2', startTimeLong: start, endTimeLong: start + 3_600_000 } as unknown as FlashSlot
  const respond: (() => void)[] = []
  let requests = 0
  answerFetch(
    vendor.get<FlashSlot[]>('/api/shop/secondRushTimeSlot.json', async () => {
      if (!requests++) return [slot]
      await new Promise<void>((resolve) => respond.push(resolve))
      return [{ ...slot, status: '1' }]
    }),
    vendor.get<FlashEntry[]>('/api/shop/secondRushTimeSlotGoods', () => []),
  )
  let sale!: ReturnType<typeof useFlashSale>
  startPages({
    '/pages/shopPKG/marlix/flash': defineComponent(() => {
      sale = useFlashSale('7002')
      void sale.load()
      return () => h('p')
    }),
  })
  await open('/pages/shopPKG/marlix/flash')
  await vi.waitFor(() => expect(sale.state.value?.phase).toBe('before'))

  vi.useFakeTimers({ now: start + 100, toFake: ['Date'] })
  await vi.waitFor(() => expect(respond).toHaveLength(1), 3000)
  vi.setSystemTime(start + 6000)
  await vi.waitFor(() => expect(sale.state.value!.late).toBeGreaterThan(5000), 3000)
  respond[0]!()
  await vi.waitFor(() => expect(sale.state.value!.phase).toBe('running'))
})
