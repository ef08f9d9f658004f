import { createApp, h } from 'vue'
import { expect, it, vi } from 'vitest'
import { app } from '../../../sandbox/server'
import { answerFetch } from '../../../sandbox/server/testing'
import { installGlobals } from '@/globals'
import CustomWidget from './CustomWidget.vue'
import type { BuiltPage } from './records'

function draw() {
  const root = document.createElement('div')
  const page = createApp({ render: () => h(CustomWidget, { widgetId: '1' }) })
  installGlobals(page)
  page.mount(root)
  return root
}

it('shows that it is loading, offers a retry, and takes no space if there is no block', async () => {
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('offline')))
  const root = draw()
  expect(root.textContent).toBe('加载中...')
  await vi.waitFor(() => expect(root.querySelector('button')?.textContent).toBe('重新加载'))

  const widgetList = [null, { id: '1', componentName: 'TextWidget', props: { text: '带一件外套' } }]
  answerFetch(app.post<BuiltPage>('/plexa/queryForDetail', () => ({ id: '1', title: '', widgetList }) as BuiltPage))
  root.querySelector('button')!.click()
  await vi.waitFor(() => expect(root.textContent).toBe('带一件外套'))

  answerFetch(app.post<null>('/plexa/queryForDetail', () => null))
  const empty = draw()
  await vi.waitFor(() => expect(empty.textContent).toBe(''))
  vi.unstubAllGlobals()
})
