import { defineComponent, h } from 'vue'
import { beforeAll, expect, it, vi } from 'vitest'
import { previewPictures } from '@/kit/media'
import { open } from '@/kit/nav'
import { startPages } from '@/kit/testing'
import { isVideo } from '@/utils/globalMethods/pictures'
import MySwiper from './MySwiper.vue'

vi.mock('@/kit/media')

it.each([
  ['https://a/b.mp4', true],
  ['https://a/B.MP4', true],
  ['https://a/b.mov?size=small', true],
  ['https://a/b.webm#t=3', true],
  ['https://a/b.jpg?from=b.mp4', false],
  ['https://a/mp4', false],
  ['', false],
])('says whether %s is a video: %s', (url, video) => {
  expect(isVideo(url)).toBe(video)
})

const emitted: unknown[] = []
// The record in place of a URL has no picture, and doesn't affect the others.
const data = ['/a.mp4', '/b.jpg', {} as string, '/c.MP4?x=1']
const Page = defineComponent(() => () => h(MySwiper, { data, onCloseAutoPlay: (turn: boolean) => emitted.push(turn) }))
beforeAll(async () => {
  startPages({ '/pages/shop/main': Page })
  await open('/pages/shop/main')
  await vi.waitFor(() => expect(document.querySelectorAll('video')).toHaveLength(2))
})

it('plays one video at a time, and turns again only when none is playing', async () => {
  const [first, second] = document.querySelectorAll('video')
  await first!.play()
  await second!.play()
  expect([first!.paused, second!.paused, ...emitted]).toEqual([true, false, false, false])
  // Another page covers this one.
  await open('/pages/search/main')
  expect([second!.paused, ...emitted]).toEqual([true, false, false, true])
})

it('enlarges the pictures without the videos between them', () => {
  document.querySelector<HTMLElement>('.slide > img')!.click()
  expect(previewPictures).toHaveBeenCalledWith(['/b.jpg'], 0)
})
