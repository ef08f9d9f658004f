import { defineComponent, h, shallowRef } from 'vue'
import type { Component } from 'vue'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import PagePart from '@/components/layout/PagePart.vue'
import { Lost, report } from './errors'
import { back, open, relaunch } from './nav'
import { noteOnline } from './network'
import { onHide } from './page'
import { startPages } from './testing'
import { sleep } from './turns'

vi.mock(import('./errors'), async (original) => ({ ...(await original()), report: vi.fn() }))

const records = shallowRef<({ name: string } | null)[]>([])
const names = () => records.value.map((record) => h('li', record!.name))
const hidden = vi.fn()

// The code for pulling pages down fails to load.
vi.mock('./PullRefresh.vue', () => Promise.reject(new Error('The line is dead')))

const PARTS = '/pages/article/main'
const WHOLE = '/pages/search/main'
const WRAPPED = '/pages/serve/main'
const PULLED = '/pages/appointment/main'
const LOST = '/pages/video/main'
const LOST_BRIEFLY = '/pages/shop/main'
let isLost = true
function lostPage(): Component {
  if (isLost) throw new Lost('The line is dead')
  return () => h('p', 'paid')
}
const pages: Record<string, Component> = {
  get [LOST]() {
    return lostPage()
  },
  get [LOST_BRIEFLY]() {
    return lostPage()
  },
  [PULLED]: () => h('p', 'tickets'),
  [PARTS]: () => [h(PagePart, () => names()), h(PagePart, () => h('p', 'the other part'))],
  [WHOLE]: defineComponent(() => {
    onHide(hidden)
    return () => h('ul', names())
  }),
  // Only the title bar can be rendered.
  [WRAPPED]: () => h('div', [h('header', 'title'), h(PagePart, () => names())]),
}

beforeAll(() => startPages(pages))
beforeEach(() => {
  records.value = [{ name: 'first' }]
  vi.clearAllMocks()
})

const text = () => document.querySelector('.page:last-child main')!.textContent
const failure = '页面没有加载成功重新加载'
const retry = () => document.querySelector<HTMLElement>('.page:last-child .page-retry')!.click()

it('leaves out a part that can’t be rendered, from the start or later, and reports it', async () => {
  records.value = [null]
  await open(PARTS)
  await vi.waitFor(() => expect(text()).toBe('the other part'))
  expect(report).toHaveBeenCalledOnce()
  records.value = [{ name: 'mended' }]
  await vi.waitFor(() => expect(text()).toBe('mendedthe other part'))
  records.value = [null]
  await vi.waitFor(() => expect(text()).toBe('the other part'))
})

it.each([WHOLE, WRAPPED])('shows an error if %s can’t be rendered, and retries', async (url) => {
  await relaunch(url)
  await vi.waitFor(() => expect(text()).toContain('first'))
  records.value = [null]
  await vi.waitFor(() => expect(text()).toBe(failure))
  expect(report).toHaveBeenCalledOnce()
  if (url === WHOLE) expect(hidden).toHaveBeenCalledOnce()
  records.value = [{ name: 'mended' }]
  retry()
  await vi.waitFor(() => expect(text()).toContain('mended'))
})

it.each([LOST, WHOLE])(
  'reports once that %s can’t be opened, and gives the caller of `open` nothing to report',
  async (url) => {
    records.value = [null]
    await expect(relaunch(url)).rejects.toBeUndefined()
    expect(text()).toContain('重新加载')
    expect(report).toHaveBeenCalledOnce()
  },
)

it('loads a page by itself once the network that has lost its code works again', async () => {
  await relaunch(LOST).catch(() => {})
  noteOnline()
  await vi.waitFor(() => expect(report).toHaveBeenCalledTimes(2))
  isLost = false
  noteOnline()
  await vi.waitFor(() => expect(text()).toBe('paid'))
})

it('loads a page by itself after a pause if a weak signal has lost its code', async () => {
  isLost = true
  vi.useFakeTimers()
  await relaunch(LOST_BRIEFLY).catch(() => {})
  isLost = false
  await vi.advanceTimersByTimeAsync(5000)
  await vi.waitFor(() => expect(text()).toBe('paid'))
  vi.useRealTimers()
})

/** Makes a page fail to render, and retries twice. The second retry first checks whether the server can be reached. */
async function failTwice() {
  records.value = [null]
  await relaunch(WHOLE).catch(() => {})
  for (let tries = 0; tries < 2; tries++) {
    await vi.waitFor(() => expect(text()).toBe(failure))
    retry()
  }
}

it('retries if a stalled connection doesn’t even show whether the server can be reached', async () => {
  vi.stubGlobal('fetch', () => new Promise(() => {}))
  vi.useFakeTimers()
  await failTwice()
  records.value = [{ name: 'mended' }]
  await vi.advanceTimersByTimeAsync(5000)
  await vi.waitFor(() => expect(text()).toContain('mended'))
  vi.useRealTimers()
})

it('doesn’t reload the app if the visitor has left the page, but loads the page for their return', async () => {
  let answer!: (response: Response) => void
  vi.stubGlobal('fetch', () => new Promise((resolve) => (answer = resolve)))
  const reload = vi.spyOn(location, 'reload').mockImplementation(() => {})
  await failTwice()
  records.value = [{ name: 'mended' }]
  await open(PULLED)
  answer(new Response())
  await sleep(0)
  await back()
  await vi.waitFor(() => expect(text()).toContain('mended'))
  expect(reload).not.toHaveBeenCalled()
})

it('ignores the last scroll event of a closed page', async () => {
  await relaunch(PARTS)
  const scroller = document.querySelector('.page:last-child main')!
  await relaunch(WHOLE)
  await vi.waitFor(() => expect(scroller.isConnected).toBe(false))
  scroller.dispatchEvent(new Event('scroll'))
  expect(report).not.toHaveBeenCalled()
})

it('shows a page even if the code for pulling it down fails to load', async () => {
  await open(PULLED)
  await vi.waitFor(() => expect(text()).toBe('tickets'))
})
