import { defineComponent, h, ref } from 'vue'
import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { getPages, open, relaunch } from '@/kit/nav'
import { usePage } from '@/kit/page'
import { shownUrl, startPages } from '@/kit/testing'
import SearchPage from './main.vue'

interface Farm {
  title: string
  distance?: number
}

const searched: string[] = []
let answer: () => Promise<Farm[]>

/** A list page with its own search, like those of the app. */
const ListPage = defineComponent(() => {
  usePage({
    async searchMethod(keyword, deliver) {
      searched.push(keyword)
      deliver(await answer(), 'title')
    },
    searchData: ref<Farm>(),
  })
  return () => h('ul')
})

beforeAll(() => startPages({ '/pages/foods/main': ListPage, '/pages/search/main': SearchPage }))
beforeEach(async () => {
  vi.useFakeTimers()
  searched.length = 0
  answer = async () => [{ title: '云上茶园', distance: 1500 }, { title: '溪口农家' }]
  await relaunch('/pages/foods/main')
})
afterEach(() => vi.useRealTimers())

const front = () => document.querySelector<HTMLElement>('.page:not([style*="display: none"])')!
const rows = () => [...front().querySelectorAll('li')].map((row) => row.textContent)
const settle = (ms = 0) => vi.advanceTimersByTimeAsync(ms)

async function type(...texts: string[]) {
  const box = front().querySelector('input')!
  for (const text of texts) {
    box.value = text
    box.dispatchEvent(new Event('input'))
    await settle(100)
  }
  await settle(300)
}

it('uses the list page’s own search, and sends only one request for quick typing', async () => {
  await open('/pages/search/main', { searchKey: '溪' })
  await settle()
  await type('茶', '茶园', '茶园子')
  expect(searched).toEqual(['溪', '茶园子'])
  expect(rows()).toEqual(['云上茶园2km', '溪口农家'])
  await type('')
  expect(rows()).toEqual([])
  expect(searched).toHaveLength(2)
})

it('passes the chosen record to the list page, and closes unless the list page has a `clickList`', async () => {
  await open('/pages/search/main', { searchKey: '茶' })
  await settle()
  front().querySelector<HTMLElement>('li button')!.click()
  await settle()
  expect(shownUrl()).toBe('/pages/foods/main')
  expect(getPages().at(-1)!.searchData).toEqual({ title: '云上茶园', distance: 1500 })

  const clickList = vi.fn()
  getPages().at(-1)!.clickList = clickList
  await open('/pages/search/main', { searchKey: '茶' })
  await settle()
  front().querySelectorAll<HTMLElement>('li button')[1]!.click()
  expect(clickList).toHaveBeenCalledWith({ title: '溪口农家' })
  expect(shownUrl()).toMatch('/pages/search/main')
})

it('never shows the results for another keyword', async () => {
  await open('/pages/search/main', { searchKey: '茶' })
  await settle()
  expect(rows()).toHaveLength(2)
  let refuse = () => {}
  answer = () => new Promise((_, reject) => (refuse = () => reject(new Error('No response'))))
  await type('温泉')
  expect([rows(), front().querySelector('.waiting')?.textContent]).toEqual([[], '加载中...'])
  refuse()
  await settle()
  expect([rows(), Boolean(front().querySelector('.load-failed'))]).toEqual([[], true])
  // Spaces aren't a keyword.
  await type('  ')
  expect([searched, front().querySelector('.load-failed')]).toEqual([['茶', '温泉'], null])
})

it('offers a retry if the search fails', async () => {
  answer = () => Promise.reject(new Error('No response'))
  await open('/pages/search/main', { searchKey: '茶' })
  await settle()
  answer = async () => [{ title: '云上茶园' }]
  front().querySelector<HTMLElement>('.load-failed button')!.click()
  await settle()
  expect(rows()).toEqual(['云上茶园'])
})
