import { h } from 'vue'
import { beforeAll, expect, it, vi } from 'vitest'
import { runHooks, top } from '@/kit/nav'
import { startPages } from '@/kit/testing'
import HomeSwiper from './HomeSwiper.vue'

const list = ['a', 'b', 'c'].map((filePath) => ({ name: filePath, filePath }))
beforeAll(() => startPages({ '/pages/home/main': { render: () => h(HomeSwiper, { list }) } }))

it('loads no more pictures if the visitor leaves the page while one is loading', async () => {
  let arrive = () => {}
  const decode = vi.fn(() => new Promise<void>((resolve) => (arrive = resolve)))
  vi.stubGlobal(
    'Image',
    class {
      decode = decode
    },
  )
  await vi.waitFor(() => expect(document.querySelector('.home-swiper')).toBeTruthy())
  vi.useFakeTimers()
  runHooks(top.value!, 'show')
  await vi.advanceTimersByTimeAsync(5000)
  expect(decode).toHaveBeenCalledOnce()

  runHooks(top.value!, 'hide')
  arrive()
  await vi.advanceTimersByTimeAsync(20_000)
  expect(decode).toHaveBeenCalledOnce()

  runHooks(top.value!, 'show')
  await vi.advanceTimersByTimeAsync(5000)
  expect(decode).toHaveBeenCalledTimes(2)
  vi.useRealTimers()
})
