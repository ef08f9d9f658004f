/*
 * Checks that a component whose first load fails stays blank, then appears after `noteNetwork`
 * without another mount.
 */
import { createApp, h } from 'vue'
import { expect, it, vi } from 'vitest'
import { noteNetwork } from './http'
import { lateComponent } from './lateComponent'

it('draws what the network had lost once the network is back', async () => {
  const load = vi
    .fn()
    .mockRejectedValueOnce(new Error('The line is dead'))
    .mockResolvedValue({ render: () => h('p', '到了') })
  const root = document.createElement('div')
  createApp(lateComponent(load)).mount(root)
  await vi.waitFor(() => expect(load).toHaveBeenCalled())
  // `noteNetwork` runs only what is already waiting, so the rejection has to be handled first.
  await new Promise((resolve) => setTimeout(resolve))
  expect(root.textContent).toBe('')
  noteNetwork()
  await vi.waitFor(() => expect(root.textContent).toBe('到了'))
})
