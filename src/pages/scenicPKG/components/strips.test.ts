/*
 * Draws the strip of offers and the notice bar on a shared test page, and checks their layout and
 * what a tap on them does. Each test assigns `draw` before `open`, because `Page` calls it to
 * render. Returning to the home tab before each test keeps the pages of earlier tests from piling
 * up.
 */
import { defineComponent, h } from 'vue'
import type { VNode } from 'vue'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { app, features } from '../../../../sandbox/server'
import { answerFetch } from '../../../../sandbox/server/testing'
import { open, relaunch } from '@/kit/nav'
import { shownUrl, startPages } from '@/kit/testing'
import { layer } from '@/kit/ui'
import type { ScenicApplication, ScenicNotice } from '../api'
import NoticeBar from './NoticeBar.vue'
import ScenicApps from './ScenicApps.vue'

const PAGE = '/pages/scenicPKG/detail/main'
let draw: () => VNode
const Page = defineComponent(() => () => draw())
beforeAll(() => startPages({ [PAGE]: Page }))
beforeEach(() => relaunch('/pages/home/main'))

// Five offers fill one row, so the sixth adds a second row and doubles the height. Two rows make a
// page, so the eleventh offer starts another. The thumb then takes half of the track, and with a
// single page there is none.
it.each([
  [5, 1, '23.733vw', undefined],
  [6, 1, '47.467vw', undefined],
  [11, 2, '47.467vw', '50%'],
])('shows %i offers on %i pages with a height of %s', async (count, pages, height, thumb) => {
  const records = Array.from({ length: count }, (_, index): ScenicApplication => ({ name: `${index}`, filePath: '' }))
  answerFetch(features.post<object>('/app/scenic-application/queryForPage', () => ({ records })))
  draw = () => h(ScenicApps, { scenicId: '1' })
  await open(PAGE)
  const find = (selector: string) => document.querySelector<HTMLElement>(`.scenic-apps ${selector}`)
  await vi.waitFor(() => expect(document.querySelectorAll('.scenic-apps ul')).toHaveLength(pages))
  expect([find('.pages')!.style.height, find('.track i')?.style.width]).toEqual([height, thumb])

  // The offers have an empty `filePath` and no link, so a tap only shows a toast.
  find('button')!.click()
  await vi.waitFor(() => expect(layer.toast.value?.message).toBe('敬请期待'), 2000)
  // The toast belongs to the shared `layer`. If it stayed, the next row would find it without any
  // tap.
  layer.toast.value = undefined
})

const notice = (id: string): ScenicNotice => ({ noticeId: id, title: `公告${id}` })
// The last column is the exact URL, a pattern for it, or `undefined` if no bar is expected.
it.each([
  ['opens a list of several notices', '7', [notice('1'), notice('2')], '/pages/indexPKG/notice/main?scenicId=7'],
  ['opens a single notice itself', '7', [notice('1')], /article\/main\?url=.*notice%2F1&nameKey=title.*method=get$/],
  ['opens the city’s only news item', '', [{ id: '5', name: '新闻' }], /article\/main\?detailId=5&url=%2Fnews-info/],
  ['shows nothing if there are no notices', '7', [], undefined],
])('%s', async (_, scenicId, notices, url) => {
  // Both paths offer the same notices, one as a bare list and the other as a page with `records`.
  // `fetchNotices` asks for the city's news only if `scenicId` is empty.
  answerFetch(
    features.post<ScenicNotice[]>('/scenic/notice/latestList', () => notices),
    app.post<object>('/news-info/queryForPage', () => ({ records: notices })),
  )
  const told = vi.fn()
  draw = () => h(NoticeBar, { scenicId, onIsNoticeChange: told })
  await open(PAGE)
  // An empty list is reported too, as 0. Waiting for the report means that a missing bar is judged
  // after the notices have arrived, not before.
  await vi.waitFor(() => expect(told).toHaveBeenCalledWith(notices.length ? 1 : 0))
  await vi.waitFor(() => expect(Boolean(document.querySelector('.notice-bar'))).toBe(Boolean(url)))
  if (!url) return
  document.querySelector<HTMLElement>('.notice-bar button')!.click()
  expect(shownUrl()).toEqual(typeof url === 'string' ? url : expect.stringMatching(url))
})
