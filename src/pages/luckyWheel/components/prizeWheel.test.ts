import { createApp, h, nextTick, shallowRef } from 'vue'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import PrizeWheel from './PrizeWheel.vue'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it.each([
  [6, 2, 2010, 210],
  [6, -1, 2190, 390], // no prize: the last slice
  [8, 0, 2137.5, 337.5],
])('stops a wheel of %i slices with slice %i under the pointer', async (count, index, turning, standing) => {
  const wheel = shallowRef<InstanceType<typeof PrizeWheel>>()
  const slices = Array.from({ length: count }, (_, i) => ({ name: `${i}`, img: '' }))
  const root = document.createElement('div')
  const app = createApp({ render: () => h(PrizeWheel, { ref: wheel, slices, ring: '', pointer: '' }) })
  app.mount(root)
  const disc = root.querySelector('ul')!
  const stood = vi.fn()
  void wheel.value!.turnTo(index).then(stood)
  await vi.advanceTimersByTimeAsync(3900)
  wheel.value!.reset() // the page is shown again: the turn goes on
  await nextTick()
  expect(disc.style.transform).toBe(`rotate(${turning}deg)`)
  expect(stood).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(200)
  expect(stood).toHaveBeenCalledOnce()
  expect(disc.style.transform).toBe(`rotate(${standing}deg)`)
  expect(disc.style.transition).toBe('none')
  app.unmount()
})
