import { nextTick } from 'vue'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { hotels, refuse, vendor } from '../../../../sandbox/server'
import { answerFetch } from '../../../../sandbox/server/testing'
import { open, relaunch } from '@/kit/nav'
import { getStorage, setStorage } from '@/kit/storage'
import { button, shownUrl, startPages } from '@/kit/testing'
import { useStore } from '@/store'
import type { HotelKeyword } from '@/store'
import type { FoundHotel, FoundHotels, HotelQuery } from '@/utils/marlix/hotels'
import CityPage from '../city/main.vue'
import { fetchFavorites } from '../favorites/api'
import type { FavoriteArea } from '../favorites/api'
import FavoritesPage from '../favorites/index.vue'
import KeywordPage from '../keyword/index.vue'
import KeywordListPage from '../keyword/list.vue'
import type { AreaHere, CityPart, KeywordGroup } from './api'
import SearchPage from './main.vue'

beforeAll(() =>
  startPages({
    '/pages/hotelPKG/search/main': SearchPage,
    '/pages/hotelPKG/city/main': CityPage,
    '/pages/hotelPKG/keyword/index': KeywordPage,
    '/pages/hotelPKG/keyword/list': KeywordListPage,
    '/pages/hotelPKG/favorites/index': FavoritesPage,
  }),
)
beforeEach(async () => {
  await relaunch('/pages/home/main')
  setStorage('getLocation_permission', 'authorized')
  setStorage('searchHistory', [])
  const store = useStore()
  store.setHotelCity({})
  store.clearSearchData()
  store.setLocation({ latitude: 27.7, longitude: 109.1, createTime: Date.now() })
})

async function tap(text: string) {
  await vi.waitFor(() => button(text).click())
  await nextTick()
}

/* ---------- the list ---------- */

const hotel = (facts: Partial<FoundHotel>): FoundHotel => ({
  id: '1',
  code: 'H1',
  hotelGroupCode: 'G',
  descript: '揽云酒店',
  ...facts,
})

/** Responds to the search with `list`, and returns the queries, the newest last. Only 松泉县 has parts. */
function answerSearch(list: FoundHotel[] = []) {
  const asked: HotelQuery[] = []
  answerFetch(
    vendor.post<FoundHotels, HotelQuery>('/api/hotel/findHotelByCondition', ({ params }) => {
      asked.push(params)
      return { resultInfos: list, totalRows: list.length }
    }),
    vendor.get<CityPart[], { city: string }>('/api/hotel/selectCodeAndDescript.json', ({ params }) =>
      params.city === '529904' ? [{ code: '1', descript: '暖水镇' }] : [],
    ),
  )
  return asked
}

it('searches for the keyword that was chosen before, and drops it when the city changes', async () => {
  const store = useStore()
  store.setSearchData({ title: '温泉', keywords: '温泉' })
  store.setHotelCity({ code: '529904', descript: '松泉县', latitude: 1, longitude: 2 })
  const asked = answerSearch()
  await open('/pages/hotelPKG/search/main')
  await vi.waitFor(() => expect(asked).toHaveLength(1))
  expect(document.querySelector<HTMLInputElement>('.keyword input')!.value).toBe('温泉')
  expect(asked[0]).toMatchObject({
    keyWord: '温泉',
    city: '529904',
    radius: '',
    priceStart: null,
    priceEnd: null,
    firstResult: 0,
    pageSize: 20,
    clientLatitude: 27.7,
    clientLongitude: 109.1,
    fromDate: store.calendar.startDate,
  })

  store.setHotelCity({ code: '529901', descript: '霁城区' })
  await vi.waitFor(() => expect(asked).toHaveLength(2))
  expect(asked[1]).toMatchObject({ keyWord: '', city: '529901' })

  // The stay may also be changed on a hotel's page.
  store.setCalendar({ ...store.calendar, endDate: '2099-01-01' })
  await vi.waitFor(() => expect(asked).toHaveLength(3))
  expect(asked[2]).toMatchObject({ toDate: '2099-01-01' })
})

it('shows the distances again in a city without parts', async () => {
  const store = useStore()
  store.setHotelCity({ code: '529904', descript: '松泉县' })
  answerSearch()
  await open('/pages/hotelPKG/search/main')
  document.querySelectorAll<HTMLElement>('.van-dropdown-menu__item')[1]!.click()
  await vi.waitFor(() => document.querySelectorAll<HTMLElement>('.van-sidebar-item')[1]!.click())
  const choices = () => document.querySelector('.van-tree-select__content')!.textContent
  await vi.waitFor(() => expect(choices()).toBe('暖水镇'))
  store.setHotelCity({ code: '', descript: '全国' })
  await vi.waitFor(() => expect(choices()).toContain('500米内'))
})

it('shows what the vendor says about each hotel, and what is readable in a malformed record', async () => {
  answerSearch([
    hotel({ score: 4.5, starLevel: '经济型/其他', priceMin: 88 }),
    hotel({ code: 'H2', score: 4.9, starLevel: '豪华型/五星', priceMin: -1, suspendBooking: 'T' }),
    hotel({ code: 'H3', score: '4.4', mxHotelThemes: {} as never }),
  ])
  await open('/pages/hotelPKG/search/main')
  await vi.waitFor(() => expect(document.querySelectorAll('article')).toHaveLength(3))
  const texts = [...document.querySelectorAll('article')].map((card) => card.textContent!.replace(/\s+/g, ''))
  expect(texts).toEqual(['4.5不错揽云酒店经济￥88起', '4.9超棒揽云酒店豪华型歇业中不可预订已满房', '4.4揽云酒店'])
})

it('keeps the hotels on the screen while the prices of a guest who has signed in are loading', async () => {
  const asked = answerSearch([hotel({})])
  await open('/pages/hotelPKG/search/main')
  await vi.waitFor(() => expect(document.querySelectorAll('article')).toHaveLength(1))
  useStore().setMxUserInfo({ cardLevel: 'GOLD' })
  await nextTick()
  expect(document.querySelectorAll('article')).toHaveLength(1)
  await vi.waitFor(() => expect(asked.at(-1)).toMatchObject({ cardLevel: 'GOLD' }))
})

/* ---------- the city and the keyword ---------- */

it.each([
  ['全国', { descript: '全国', code: '' }],
  ['松泉县', { descript: '松泉县', code: '529904' }],
  // The vendor has no such city.
  ['远山县', { descript: '远山县', code: '' }],
])('looks for hotels in %s', async (name, city) => {
  answerFetch(
    vendor.get<object>('/api/area/info.json', () => ({ S: [{ descript: '松泉县', code: '529904' }] })),
    hotels.post<AreaHere>('/amap/currentLocation', () => ({ areaName: '远山县', areaCode: '529999000000' })),
  )
  await open('/pages/hotelPKG/city/main')
  await tap(name)
  expect(useStore().hotelCity).toEqual(city)
  expect(shownUrl()).toBe('/pages/home/main')
})

const keyword = (title: string): HotelKeyword => ({ title, keywords: title })
const titles = () => getStorage<HotelKeyword[]>('searchHistory')!.map(({ title }) => title)

it('remembers the last four keywords, and returns to the page where the search began', async () => {
  answerFetch(
    hotels.post<KeywordGroup[]>('/hotel-search/kwDataList', () => [
      { dataType: 'theme', text: '主题', groupName: '全部主题', items: ['山景', '亲子'].map(keyword) },
    ]),
  )
  setStorage('searchHistory', ['温泉', '江景', '亲子', '含早'].map(keyword))
  await open('/pages/hotelPKG/keyword/index')
  await tap('亲子')
  expect(titles()).toEqual(['温泉', '江景', '亲子', '含早'])

  await open('/pages/hotelPKG/keyword/index')
  await tap('主题')
  expect(shownUrl()).toContain('/pages/hotelPKG/keyword/list')
  await tap('山景')
  expect(titles()).toEqual(['山景', '温泉', '江景', '亲子'])
  expect(useStore().searchData.title).toBe('山景')
  expect(shownUrl()).toBe('/pages/home/main')
})

/* ---------- favourites ---------- */

it('removes a favourite, and puts it back if the removal is refused', async () => {
  const favorite = (id: string) => ({ id, code: `H${id}`, hotelGroupCode: 'G', hotelName: `酒店${id}` })
  let items = ['1', '2'].map(favorite)
  let isOpen = false
  answerFetch(
    hotels.post<FavoriteArea[]>('/qvdoHotelFavorite/userHotelFavoriteData', () => [
      { areaName: '云隐', areaCode: '1', items },
    ]),
    hotels.post<null, { hotelId: string; status: number }>('/qvdoHotelFavorite/userFavoriteHotel', ({ params }) => {
      if (!isOpen) refuse('系统繁忙')
      if (!params.status) items = items.filter(({ id }) => id !== params.hotelId)
      return null
    }),
  )
  const names = () => [...document.querySelectorAll('.favorite-row b')].map((name) => name.textContent)
  await open('/pages/hotelPKG/favorites/index')
  await vi.waitFor(() => expect(names()).toEqual(['酒店1', '酒店2']))
  await tap('取消收藏')
  expect(names()).toEqual(['酒店1'])
  await vi.waitFor(() => expect(names()).toEqual(['酒店1', '酒店2']))

  isOpen = true
  await tap('取消收藏')
  await vi.waitFor(async () => expect((await fetchFavorites())[0]!.items).toHaveLength(1))
  await vi.waitFor(() => expect(names()).toEqual(['酒店1']))
})
