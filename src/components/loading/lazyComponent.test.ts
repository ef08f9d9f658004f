import { createApp, h } from 'vue'
import { expect, it, vi } from 'vitest'
import { CodeGone } from '@/kit/chunks'
import { Lost } from '@/kit/errors'
import { layer } from '@/kit/ui'
import { useSubmit } from '@/utils/forms/useSubmit'
import { noteOnline } from '@/kit/network'
import { useRequest } from '@/utils/requests/useRequest'
import { lazyComponent } from './lazyComponent'

it('loads the code of a component again once the network is back', async () => {
  const load = vi
    .fn()
    .mockRejectedValueOnce(new Lost('The line is dead'))
    .mockResolvedValue({ render: () => h('p', '到了') })
  const root = document.createElement('div')
  createApp(lazyComponent(load)).mount(root)
  await vi.waitFor(() => expect(load).toHaveBeenCalled())
  await new Promise((resolve) => setTimeout(resolve))
  expect(root.textContent).toBe('')
  noteOnline()
  await vi.waitFor(() => expect(root.textContent).toBe('到了'))
})

const load = () => Promise.reject(new CodeGone('404'))
const part = lazyComponent(load)
function drawPart() {
  const app = createApp(part)
  app.config.errorHandler = () => 'The page reports it'
  app.mount(document.createElement('div'))
}

it('loads the code of a component again after a pause, as no other request may follow', async () => {
  vi.useFakeTimers()
  const load = vi
    .fn()
    .mockRejectedValueOnce(new Lost('No response'))
    .mockResolvedValue({ render: () => h('p', '到了') })
  const root = document.createElement('div')
  createApp(lazyComponent(load)).mount(root)
  await vi.advanceTimersByTimeAsync(3000)
  expect(root.textContent).toBe('到了')
  // The network works again: the code is there already.
  noteOnline()
  expect(load).toHaveBeenCalledTimes(2)
  vi.useRealTimers()
})

it.each([
  ['a part of a page', drawPart],
  ['that part again, on the next visit', drawPart],
  ['a page’s request', () => useRequest(load).load()],
  ['a button’s action', () => useSubmit().submit(load)],
])('offers to reload the app if a release has removed the code for %s', async (_, need) => {
  void need()
  await vi.waitFor(() => expect(layer.dialogs[0]?.options.confirmText).toBe('重新加载'))
  layer.dialogs[0]!.answer(false)
  await vi.waitFor(() => expect(layer.dialogs).toEqual([]))
})
