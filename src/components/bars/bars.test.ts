import { defineComponent, h, nextTick, reactive } from 'vue'
import type { Component, VNode } from 'vue'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { app, refuse } from '../../../sandbox/server'
import { answerFetch } from '../../../sandbox/server/testing'
import { listen } from '@/kit/events'
import { back, open, relaunch, top } from '@/kit/nav'
import { shownUrl, startPages } from '@/kit/testing'
import { useStore } from '@/store'
import ContentBar from './ContentBar.vue'
import CustomTabbar from './CustomTabbar.vue'
import MTabs from './MTabs.vue'
import Navbar from './Navbar.vue'
import ScenicTabbar from './ScenicTabbar.vue'

/** Renders the content of the page under test. */
let draw: () => VNode
const Nested = () => h('section', [draw()])
const Page = defineComponent({ render: () => h('div', [h(Nested)]) })

beforeAll(() => startPages({ '/pages/shop/main': Page, '/pages/scenicPKG/my/main': Page }))
beforeEach(async () => {
  await relaunch('/pages/home/main')
})

async function show(component: Component, props: object, url = '/pages/shop/main') {
  draw = () => h(component, props)
  await open(url)
}

const front = () => document.querySelector<HTMLElement>('.page:not([style*="display: none"])')!
const settle = () => new Promise((resolve) => setTimeout(resolve, 20))
async function tap(name: string) {
  const buttons = [...front().querySelectorAll('button')]
  buttons.find((button) => (button.getAttribute('aria-label') ?? button.textContent)?.trim() === name)!.click()
  await settle()
}

async function scrollTo(scrollTop: number) {
  top.value!.page.scrollTop = scrollTop
  await nextTick()
  await nextTick()
}

it('turns the title bar white while the page is scrolled, wherever the bar is in the page', async () => {
  const emitted: boolean[] = []
  const bar = { instance: undefined as InstanceType<typeof Navbar> | undefined }
  await show(Navbar, {
    title: '云隐山',
    scrollTitle: '景区详情',
    themeColor: '2',
    scrollListener: true,
    onScrollOver: (over: boolean) => emitted.push(over),
    ref: (instance: InstanceType<typeof Navbar>) => (bar.instance = instance ?? bar.instance),
  })
  const title = () => front().querySelector('h1')!.textContent
  const { page } = top.value!

  await scrollTo(99)
  expect([title(), page.barText]).toEqual(['云隐山', 'white'])
  await scrollTo(100)
  expect([title(), page.barText]).toEqual(['景区详情', undefined])

  // A title set by the page lasts until the bar changes again.
  bar.instance!.setNavTitle('第一日')
  await scrollTo(400)
  expect(title()).toBe('第一日')
  await scrollTo(0)
  expect([title(), page.barText]).toEqual(['云隐山', 'white'])
  expect(emitted).toEqual([false, false, true, true, false])
})

it('passes its search word and source to the search page, after the URL’s own query', async () => {
  const searchUrl = '/pages/search/main?pageType=shop'
  await show(Navbar, { showSearch: true, searchKey: '茶&酒', sourceType: 3, searchUrl })
  await tap('茶&酒')
  expect(shownUrl()).toBe(`${searchUrl}&searchKey=${encodeURIComponent('茶&酒')}&sourceType=3`)
})

it('emits what is typed into its search box, and that it was cleared', async () => {
  const emitted: unknown[] = []
  const tell = (event: string) => (text?: string) => emitted.push([event, text])
  await show(Navbar, {
    showSearch: true,
    canInputSearch: true,
    onSearch: tell('search'),
    onClear: tell('clear'),
    'onUpdate:searchKey': tell('update'),
  })
  const input = front().querySelector('input')!
  input.value = '茶'
  input.dispatchEvent(new Event('input'))
  await nextTick()
  await tap('清除')
  expect(emitted).toEqual([
    ['search', '茶'],
    ['update', ''],
    ['clear', undefined],
    ['search', ''],
  ])
  expect(input.value).toBe('')
})

it('switches tabs, emits each tap, and stays on the page if the current tab is tapped', async () => {
  const emitted: unknown[] = []
  const stop = listen('tabItemClick', (...args) => emitted.push(args))
  await show(CustomTabbar, { route: 'pages/home/main' })
  await tap('首页')
  expect(shownUrl()).toBe('/pages/shop/main')
  await tap('我的')
  expect(shownUrl()).toBe('/pages/my/main')
  expect(emitted).toEqual([['pages/home/main'], ['pages/my/main', 'pages/home/main']])
  stop()
})

it.each([
  ['名片', '/pages/scenic/main?id=1001'],
  ['详情', '/pages/scenicPKG/detail/main?id=1001'],
  ['导航', '/pages/h5PKG/h5Map/main?scenicId=1001'],
  ['商城', '/pages/scenicPKG/shop/main?id=1001'],
])('opens %s of the last chosen scenic area if the page names none', async (name, url) => {
  const sent = answerFetch(app.post<null>('/scenic/queryH5MallByScenicId', () => null))
  useStore().setScenicId('1001')
  await show(ScenicTabbar, {}, '/pages/scenicPKG/my/main')
  await tap(name)
  await settle()
  expect(shownUrl()).toBe(url)
  for (const request of sent) expect(await request.json()).toEqual({ id: '1001' })
})

it('opens the mall that the operator has set for an area', async () => {
  answerFetch(
    app.post<{ type: string; sourceId: string }>('/scenic/queryH5MallByScenicId', () => ({
      type: 'merchant',
      sourceId: '9',
    })),
  )
  await show(ScenicTabbar, { id: '1002' }, '/pages/scenicPKG/my/main?id=1001')
  await tap('商城')
  await vi.waitFor(() => expect(shownUrl()).toBe('/pages/shopPKG/storeDetail/main?id=9'))
})

it('doesn’t open the mall if the visitor has gone back while it was loading', async () => {
  let answer = () => {}
  const asked = new Promise<null>((resolve) => (answer = () => resolve(null)))
  answerFetch(app.post<null>('/scenic/queryH5MallByScenicId', () => asked))
  await show(ScenicTabbar, { id: '1002' }, '/pages/scenicPKG/my/main')
  await tap('商城')
  await back()
  answer()
  await settle()
  expect(shownUrl()).toBe('/pages/home/main')
})

it('marks the tab that the page names, also after the list of tabs changes', async () => {
  const change = vi.fn()
  const days = (count: number) => Array.from({ length: count }, (_, day) => ({ name: `${day}` }))
  const props = reactive({ list: days(0), current: 2, onChange: change })
  await show(MTabs as Component, props)
  props.list = days(4)
  await nextTick()
  const marked = () => front().querySelector('[aria-selected=true]')?.textContent
  expect(marked()).toBe('2')
  await tap('2')
  await tap('0')
  expect(change.mock.calls).toEqual([[0]])
  expect(marked()).toBe('2')
})

it('adds a like to a count that comes as a string, and keeps the like if the record reloads', async () => {
  useStore().setToken('a')
  answerFetch(app.post<null>('/collection/like', () => null))
  const props = reactive({ id: '1', type: 5, record: { liked: '0', thumbsUpNum: '12' }, marks: ['like'] })
  await show(ContentBar, props)
  const like = front().querySelector<HTMLElement>('.like-star')!
  expect(like.getAttribute('aria-pressed')).toBe('false')
  like.click()
  await vi.waitFor(() => expect(like.textContent).toContain('13'))

  // The state from before the tap arrives late.
  props.record = { ...props.record }
  await settle()
  expect(like.textContent).toContain('13')
})

it('shows what the record says after a like was refused, such as when the session has ended', async () => {
  useStore().setToken('a')
  answerFetch(app.post<null>('/collection/like', () => refuse('登录已过期')))
  const props = reactive({ id: '1', type: 5, record: { liked: 0, thumbsUpNum: 12 }, marks: ['like'] })
  await show(ContentBar, props)
  const like = front().querySelector<HTMLElement>('.like-star')!
  like.click()
  await nextTick()
  expect(like.getAttribute('aria-pressed')).toBe('true')
  await vi.waitFor(() => expect(like.getAttribute('aria-pressed')).toBe('false'))

  props.record = { liked: 1, thumbsUpNum: 12 }
  await nextTick()
  expect(like.getAttribute('aria-pressed')).toBe('true')
})
