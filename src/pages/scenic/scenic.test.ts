/*
 * Opens the scenic page in a simulated app with a faked back end, and checks which area it shows,
 * what it leaves in the store and where it sends a visitor who is in no area. The fake has to be
 * in place before `open`, because the page looks up its area as soon as it is shown. Lookups
 * finish at different times, so most results are awaited by polling.
 */
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { app, features, refuse } from '../../../sandbox/server'
import { answerFetch } from '../../../sandbox/server/testing'
import { back, open, relaunch } from '@/kit/nav'
import { setStorage } from '@/kit/storage'
import { button, shownUrl, startPages } from '@/kit/testing'
import { layer } from '@/kit/ui'
import { useStore } from '@/store'
import type { ScenicRecord } from '../scenicPKG/records'
import ScenicPage from './main.vue'

beforeAll(() => startPages({ '/pages/scenic/main': ScenicPage }))

/**
 * A hidden page can still be in the document and come first, so the selector skips pages with
 * `display: none`.
 */
const front = () => document.querySelector<HTMLElement>('.page:not([style*="display: none"])')!

/** A back end that locates the visitor in the area `here`, or in none, or refuses if `here` is 'unknown'. */
function answer(here: string | null | 'unknown') {
  // Area 9 is the one that isn't operated. Name and `subMchId` are built from the requested id, so
  // a test can tell which area was loaded.
  return answerFetch(
    app.post<Partial<ScenicRecord>, { id: string }>('/scenic/queryForDetail', ({ params }) => ({
      id: params.id,
      name: `景区${params.id}`,
      status: params.id === '9' ? 0 : 1,
      subMchId: `商户${params.id}`,
    })),
    app.post<{ scenic_id: string } | null>('/scenic/queryScenicBoundary', () =>
      here === 'unknown' ? refuse('查询失败') : here ? { scenic_id: here } : null,
    ),
    app.post('/appScenicPageIcon/queryForPage', () => null),
    features.post('/scenic/spot/list', () => null),
    features.post('/scenic/notice/latestList', () => null),
  )
}

// The store outlives a single test. Emptying the area's fields keeps values of an earlier test
// from fulfilling the expectations.
beforeEach(async () => {
  await relaunch('/pages/home/main')
  const store = useStore()
  store.setLocation({ latitude: 27, longitude: 109, createTime: Date.now() })
  store.setScenicId('')
  store.setSubMchId('')
  store.setInScenic(false)
})

/**
 * Encoded once here and again in the table below, so a single decoding of `q` still leaves an
 * encoded URL.
 */
const link = encodeURIComponent('https://a.cn/scenic?id=7')

// The columns are the page's query, the visitor's area, the area expected and the expected
// `inScenic`. In the first row the visitor is in area 8 but the link names 7, so 7 is shown and
// the flag is false. In the last row the lookup is refused, which `compare` also turns into false.
it.each([
  ['the area of the link', '?id=7', '8', '7', false],
  ['the area of a scanned code', `?q=${encodeURIComponent(link)}`, '7', '7', true],
  ['the area that the visitor is in', '', '7', '7', true],
  ['the area of the link, wherever the visitor is', '?id=7', 'unknown', '7', false],
])('shows %s', async (_, query, here, id, inScenic) => {
  answer(here)
  await open(`/pages/scenic/main${query}`)
  await vi.waitFor(() => expect(front().querySelector('h1')?.textContent).toBe(`景区${id}`), 5000)
  const store = useStore()
  // With an id in the link, the visitor's own area is compared in the background, so the flag may
  // change after the heading has appeared.
  await vi.waitFor(() => expect(store.inScenic).toBe(inScenic))
  expect([store.scenicId, store.scenicName, store.subMchId]).toEqual([id, `景区${id}`, `商户${id}`])
})

it('shows the home tab to a visitor who isn’t in any area', async () => {
  answer(null)
  await open('/pages/scenic/main')
  await vi.waitFor(() => expect(shownUrl()).toBe('/pages/home/main'), 5000)
})

it('offers a retry if the phone has no position', async () => {
  answer('7')
  const store = useStore()
  // `findAreaHere` falls back to the store's position if locating fails. Without a latitude it
  // rejects, and `find` opens the dialog.
  store.setLocation({})
  setStorage('location_refuse_time', Date.now())
  await open('/pages/scenic/main')
  await vi.waitFor(() => expect(layer.dialogs[0]?.options.title).toBe('未获取地理位置'), 5000)
  // Confirming keeps the visitor on the page, where the retry button is. Declining would lead to
  // the home tab.
  layer.dialogs[0]!.answer(true)

  store.setLocation({ latitude: 27, longitude: 109, createTime: Date.now() })
  button('重新定位').click()
  await vi.waitFor(() => expect(front().querySelector('h1')?.textContent).toBe('景区7'), 5000)
})

it('opens no dialog after the visitor has left', async () => {
  let refuseNow = () => {}
  // Holds back the answer about the area until `refuseNow` is called, so that the visitor can
  // leave while the request is pending.
  const late = new Promise<void>((resolve) => (refuseNow = resolve))
  const sent = answerFetch(
    app.post('/scenic/queryScenicBoundary', () => late.then(() => refuse('查询失败'))),
    app.post('/appScenicPageIcon/queryForPage', () => null),
  )
  await open('/pages/scenic/main')
  await vi.waitFor(() => expect(sent.some(({ url }) => url.endsWith('Boundary'))).toBe(true), 5000)
  await back()
  refuseNow()
  await vi.waitFor(() => expect(layer.loadings).toHaveLength(0))
  // The loading indicator goes before `find` has asked whether locating is allowed, and a dialog
  // would come only after that. The short wait gives it the time to appear.
  await new Promise((resolve) => setTimeout(resolve, 20))
  expect(layer.dialogs).toHaveLength(0)
})

it('returns to the home tab from an area that is no longer operated', async () => {
  answer(null)
  await open('/pages/scenic/main?id=9')
  await vi.waitFor(() => expect(layer.dialogs[0]?.options.title).toBe('景区停运'), 5000)
  // Only a `status` of 1 passes on the record's `subMchId`, so the empty value from `beforeEach`
  // remains.
  expect(useStore().subMchId).toBe('')
  layer.dialogs[0]!.answer(true)
  await vi.waitFor(() => expect(shownUrl()).toBe('/pages/home/main'))
})
