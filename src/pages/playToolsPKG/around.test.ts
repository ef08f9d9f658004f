import { nextTick } from 'vue'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { app, hotels, refuse } from '../../../sandbox/server'
import { answerFetch } from '../../../sandbox/server/testing'
import { relaunch } from '@/kit/nav'
import { shownUrl, startPages } from '@/kit/testing'
import { useStore } from '@/store'
import type { PlaceRecord } from '@/utils/places/placeServices'
import AroundPage from './around/main.vue'

const ROUTE = '/pages/playToolsPKG/around/main'
const at = { latitude: 27.9, longitude: 109.2 }

interface Answer {
  records: PlaceRecord[]
  total: number
}
let sent: Request[]
let scenicAreas: () => Promise<PlaceRecord[]>
/** The number of the page of hotels that is refused. */
let refusedPage: number | undefined
/** The records of a page, as the back end sends them. */
const answer = (records: PlaceRecord[]): Answer => ({ records, total: 0 })
const HOTELS = 57

beforeAll(() => {
  // Elements have no size in these tests, and the sheet with the places is only rendered on a page with a height.
  vi.spyOn(HTMLElement.prototype, 'clientHeight', 'get').mockReturnValue(800)
  startPages({ [ROUTE]: AroundPage })
})
beforeEach(() => {
  useStore().setLocation({ ...at, createTime: Date.now() })
  scenicAreas = async () => [{ id: 'a', name: '云隐山', ...at, distance: 1500, detailArea: '揽云路1号' }]
  sent = answerFetch(
    app.post<Answer>('/scenic/queryForPage', async () => answer(await scenicAreas())),
    app.post<Answer>('/foodmap/pageList', () => answer([{ storeId: 'f', storeName: '茶亭', coverPath: 'tea.jpg' }])),
    app.post<Answer>('/country/queryForPage', () => refuse('系统繁忙')),
    app.post<null>('/shopping/pageList', () => null),
    app.post<object>('/areaInfo/queryForPageWithWeather', () => ({
      areaWeatherVoList: [{ areaInfoEntity: { areaCode: '5202', name: '云隐' } }],
    })),
    hotels.post<Answer, { pageNo: number }>('/hotelinfo/queryForPageCurrent', ({ params: { pageNo } }) => {
      if (pageNo === refusedPage) refuse('系统繁忙')
      const all = Array.from({ length: HOTELS }, (_, index) => ({ code: `${index}`, hotelName: `客栈${index}` }))
      return answer(all.slice((pageNo - 1) * 50, pageNo * 50))
    }),
  )
})

const page = () => document.querySelector<HTMLElement>('.page:not([style*="display: none"])')!
const cards = () => [...page().querySelectorAll('li .text')].map((card) => card.textContent.replace(/\s+/g, ' ').trim())
const see = (...texts: string[]) => vi.waitFor(() => expect(cards()).toEqual(texts))
const tap = async (text: string) => {
  const found = [...page().querySelectorAll<HTMLElement>('button, .van-tab')].find((one) =>
    [one.textContent.trim(), one.getAttribute('aria-label')].includes(text),
  )
  found!.click()
  await nextTick()
}
const bodies = async () =>
  Promise.all(
    sent.filter(({ url }) => /page/i.test(url) && !url.includes('Weather')).map((request) => request.clone().json()),
  )
const lastBody = async () => (await bodies()).at(-1)

it('ignores the places of a tab if they arrive after another tab was chosen', async () => {
  let arrive!: (records: PlaceRecord[]) => void
  scenicAreas = () => new Promise((resolve) => (arrive = resolve))
  await relaunch(ROUTE, { ...at, areaCode: '5201', boundaryStatus: '1' })
  await vi.waitFor(() => expect(arrive).toBeDefined())
  expect(await lastBody()).toMatchObject({
    ...at,
    typeId: '01',
    cityCode: '5201',
    boundaryStatus: 1,
    status: 1,
    name: '',
  })

  await tap('美食')
  await see('茶亭')
  arrive([{ id: 'a', name: '云隐山' }])
  await new Promise((resolve) => setTimeout(resolve, 20))
  expect(cards()).toEqual(['茶亭'])
  page().querySelector<HTMLElement>('li button')!.click()
  await vi.waitFor(() => expect(shownUrl()).toBe('/pages/indexPKG/foodsDetail/main?id=f'))
})

it('removes the places of the previous tab even if those of the new one fail to load', async () => {
  await relaunch(ROUTE, at)
  await see('云隐山2km|揽云路1号')
  await tap('乡村游')
  expect(cards()).toEqual([])
  await vi.waitFor(() => expect(page().textContent).toContain('重新加载'))
  // A response without data isn't a failure.
  await tap('购物')
  await vi.waitFor(() => expect(page().textContent).toContain('暂无数据'))
})

it('loads pages of hotels until one isn’t full, and starts again when the keyword changes', async () => {
  await relaunch(ROUTE, { ...at, tab: 'jd', boundaryStatus: 'abc' })
  await vi.waitFor(() => expect(cards()).toHaveLength(50))
  expect(await lastBody()).toMatchObject({ pageNo: 1, sortType: 5, keyword: '', boundaryStatus: 0 })

  const list = page().querySelector('.van-floating-panel__content')!
  refusedPage = 2
  list.dispatchEvent(new Event('scroll'))
  list.dispatchEvent(new Event('scroll'))
  await vi.waitFor(() => expect(page().textContent).toContain('加载失败，点击重试'))
  expect(cards()).toHaveLength(50)
  refusedPage = undefined
  await tap('加载失败，点击重试')
  await vi.waitFor(() => expect(cards()).toHaveLength(HOTELS))
  expect(cards().at(-1)).toBe('客栈56')
  list.dispatchEvent(new Event('scroll'))
  expect((await bodies()).map(({ pageNo }) => pageNo)).toEqual([1, 2, 2])

  const box = page().querySelector('input')!
  box.value = '客'
  box.dispatchEvent(new Event('input'))
  await nextTick()
  expect(cards()).toEqual([])
  await vi.waitFor(() => expect(cards()).toHaveLength(50))
  expect(await lastBody()).toMatchObject({ pageNo: 1, keyword: '客' })
})

it('sends the chosen filters, and clears them when another tab is chosen', async () => {
  await relaunch(ROUTE, { ...at, tab: 'ms' })
  await see('茶亭')
  await tap('展开列表')
  for (const text of ['类别', '茶艺馆', '排序', '价格最高']) await tap(text)
  await vi.waitFor(async () =>
    expect(await lastBody()).toMatchObject({ storeType: '0506', descs: ['per_capita_price'] }),
  )
  await see('茶亭')

  await tap('景区')
  await see('云隐山2km|揽云路1号')
  await tap('展开列表')
  await tap('区域')
  await vi.waitFor(() => tap('云隐'))
  await vi.waitFor(async () => expect(await lastBody()).toMatchObject({ cityCode: '5202' }))
  await tap('美食')
  await vi.waitFor(async () => expect(await lastBody()).toMatchObject({ storeType: '', ascs: [], descs: [] }))
})
