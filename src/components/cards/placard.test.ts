import { h } from 'vue'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { previewPictures } from '@/kit/media'
import { open, relaunch } from '@/kit/nav'
import { shownUrl, startPages } from '@/kit/testing'
import Placard from './Placard.vue'
import type { NewsItem } from './news'

vi.mock('@/kit/media', () => ({ previewPictures: vi.fn() }))

let list: NewsItem[] = []
beforeAll(() => startPages({ '/pages/shop/main': (() => h(Placard, { list })) as never }))
beforeEach(() => relaunch('/pages/home/main'))

async function show(...news: (Partial<NewsItem> | null)[]) {
  list = news.map((item, index) => item && { id: `${index + 7}`, title: '开幕', ...item }) as NewsItem[]
  await open('/pages/shop/main')
  return vi.waitFor(() => document.querySelector('.placard')!.querySelectorAll('li'))
}
const imgUrl = ['/a.jpg', '', '/c.jpg']

it.each([
  [1, imgUrl, 1],
  [2, null, 1],
  [3, imgUrl, 3],
  [5, [], 0],
  [6, imgUrl, 0],
  [undefined, imgUrl, 0],
])('with template %s and the pictures %j shows %i', async (template, pictures, count) => {
  const [item] = await show({ template, imgUrl: pictures })
  expect(item!.querySelectorAll('img')).toHaveLength(count)
})

it('enlarges a tapped picture, and opens the news after a tap on its text', async () => {
  const [item, other] = await show({ template: 5, imgUrl, source: '文旅局' }, null, {
    publishTime: '2026-04-16 09:30:00',
  })
  item!.querySelectorAll('img')[2]!.click()
  expect(previewPictures).toHaveBeenCalledWith(['/a.jpg', '/c.jpg'], 1)
  expect(shownUrl()).toBe('/pages/shop/main')
  expect([item!.textContent, other!.textContent].map((text) => text!.trim())).toEqual(['开幕文旅局', '开幕2026-04-16'])
  other!.querySelector<HTMLElement>('button.facts')!.click()
  await vi.waitFor(() => expect(shownUrl()).toBe('/pages/playToolsPKG/dynamicDetail/main?id=9'))
})
