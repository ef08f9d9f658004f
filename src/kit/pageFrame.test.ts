import { defineComponent, h, shallowRef } from 'vue'
import type { Component } from 'vue'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import PagePart from '@/components/PagePart.vue'
import { report } from './errors'
import { back, open, relaunch } from './nav'
import { onHide } from './page'
import { startPages } from './testing'
import { sleep } from './turns'

vi.mock(import('./errors'), async (original) => ({ ...(await original()), report: vi.fn() }))

const records = shallowRef<({ name: string } | null)[]>([])
const names = () => records.value.map((record) => h('li', record!.name))
const hidden = vi.fn()

// The network has lost the code by which pages are pulled down.
vi.mock('./PullRefresh.vue', () => Promise.reject(new Error('The line is dead')))

const PARTS = '/pages/article/main'
const WHOLE = '/pages/search/main'
const WRAPPED = '/pages/serve/main'
const PULLED = '/pages/appointment/main'
const pages: Record<string, Component> = {
  [PULLED]: () => h('p', 'tickets'),
  [PARTS]: () => [h(PagePart, () => names()), h(PagePart, () => h('p', 'the other part'))],
  [WHOLE]: defineComponent(() => {
    onHide(hidden)
    return () => h('ul', names())
  }),
  // The bar stands, but nothing else.
  [WRAPPED]: () => h('div', [h('header', 'title'), h(PagePart, () => names())]),
}

beforeAll(() => startPages(pages))
beforeEach(() => {
  records.value = [{ name: 'first' }]
  vi.clearAllMocks()
})

const text = () => document.querySelector('.page:last-child main')!.textContent
const failure = '页面没有加载成功重新加载'
const retry = () => document.querySelector<HTMLElement>('.page-retry')!.click()

it('leaves out the part that can’t be drawn, from the start or later, and reports it', async () => {
  records.value = [null]
  await open(PARTS)
  await vi.waitFor(() => expect(text()).toBe('the other part'))
  expect(report).toHaveBeenCalledOnce()
  records.value = [{ name: 'mended' }]
  await vi.waitFor(() => expect(text()).toBe('mendedthe other part'))
  records.value = [null]
  await vi.waitFor(() => expect(text()).toBe('the other part'))
})

it.each([WHOLE, WRAPPED])('shows that %s can’t be drawn, and tries again', async (url) => {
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

/** A page can't be drawn, and a second try begins by asking whether there is a server. */
async function failTwice() {
  records.value = [null]
  await relaunch(WHOLE).catch(() => {})
  for (let tries = 0; tries < 2; tries++) {
    await vi.waitFor(() => expect(text()).toBe(failure))
    retry()
  }
}

it('goes on trying where a stalled line doesn’t even tell whether there is a server', async () => {
  vi.stubGlobal('fetch', () => new Promise(() => {}))
  vi.useFakeTimers()
  await failTwice()
  records.value = [{ name: 'mended' }]
  await vi.advanceTimersByTimeAsync(5000)
  await vi.waitFor(() => expect(text()).toContain('mended'))
  vi.useRealTimers()
})

it('doesn’t load the app anew under somebody who has gone on meanwhile, and loads the page for their return', async () => {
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

it('takes no notice of the last scroll of a page that has closed', async () => {
  await relaunch(PARTS)
  const scroller = document.querySelector('.page:last-child main')!
  await relaunch(WHOLE)
  await vi.waitFor(() => expect(scroller.isConnected).toBe(false))
  scroller.dispatchEvent(new Event('scroll'))
  expect(report).not.toHaveBeenCalled()
})

it('shows a page that can’t be pulled down for now', async () => {
  await open(PULLED)
  await vi.waitFor(() => expect(text()).toBe('tickets'))
})
