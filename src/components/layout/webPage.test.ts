import { createPinia } from 'pinia'
import { createApp, h } from 'vue'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import WebPage from './WebPage.vue'

vi.mock('@/kit/WebFrame.vue', () => ({ default: () => h('iframe') }))

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/** Opens a web page, while the check whether its server responds is lost after some seconds. */
async function openWebPage(loadsAfter: number, lostAfter: number) {
  const check = vi.spyOn(window, 'fetch')
  check.mockImplementation(async () => {
    await new Promise((resolve) => setTimeout(resolve, lostAfter))
    throw new TypeError('Failed to fetch')
  })
  const room = document.createElement('div')
  const app = createApp(() => h(WebPage, { src: 'https://pages.example/form' })).use(createPinia())
  app.mount(room)
  const frame = () => room.querySelector('iframe')
  await vi.advanceTimersByTimeAsync(loadsAfter)
  frame()!.dispatchEvent(new Event('load'))
  await vi.advanceTimersByTimeAsync(lostAfter - loadsAfter + 100)
  return { frame, check, close: () => app.unmount() }
}

it('keeps a web page that the visitor may be filling in, even if the check is lost later', async () => {
  const { frame, close } = await openWebPage(2000, 9000)
  expect(frame()).toBeTruthy()
  close()
})

it('opens a web page by itself once its server responds again', async () => {
  const { frame, check, close } = await openWebPage(1900, 2000)
  expect(frame()).toBeNull()
  check.mockResolvedValue(new Response())
  await vi.advanceTimersByTimeAsync(4000)
  expect(frame()).toBeTruthy()
  close()
})
