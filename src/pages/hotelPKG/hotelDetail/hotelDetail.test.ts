import { nextTick } from 'vue'
import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { app, features, hotels, refuse, vendor } from '../../../../sandbox/server'
import { answerFetch } from '../../../../sandbox/server/testing'
import { back, open, relaunch } from '@/kit/nav'
import { shownUrl, startPages } from '@/kit/testing'
import { layer } from '@/kit/ui'
import { useStore } from '@/store'
import type { HotelRecord } from '../records'
import { stayOf } from '../stay'
import type { GoodsGroup, HotelAddOn, NearHotel } from './api'
import { readHotelQuery } from './link'
import Hotel from './main.vue'
import { hotelTabs } from './tabs'

const PAGE = '/pages/hotelPKG/hotelDetail/main'
beforeAll(() => startPages({ [PAGE]: Hotel }))

it.each<[string, GoodsGroup[] | undefined, NearHotel | undefined, [string, number][]]>([
  ['rooms alone', undefined, undefined, [['房型', 1]]],
  [
    'goods with the last group first, meetings apart, and no empty group',
    [
      { name: '茶', goods: [{ goodsId: '1', goodsName: '茶' }] },
      { name: '会议室', goods: [{ goodsId: 'H', goodsName: '厅' }] },
      { name: '空', goods: [] },
      { name: '酒', goods: [{ goodsId: '2', goodsName: '酒' }] },
    ],
    { foodList: [{ storeId: '1' }], strategyList: [{ id: '1' }] },
    [
      ['房型', 1],
      ['酒', 9],
      ['会议室', 4],
      ['茶', 8],
      ['周边', 5],
      ['攻略', 6],
    ],
  ],
])('has tabs for %s', (_, groups, near, expected) => {
  expect(hotelTabs(groups, near).map(({ name, value }) => [name, value])).toEqual(expected)
})

it('reads a scanned link instead of the page’s other parameters', () => {
  const q = encodeURIComponent('https://h/hotel?code=H2&distributorId=7')
  expect(readHotelQuery({ code: 'H1', hotelGroupCode: 'G', q }).link).toEqual({
    code: 'H2',
    hotelGroupCode: '',
    distributorId: '7',
    distributorOpenId: '',
  })
})

/* ---------- the page ---------- */

let addOn: HotelAddOn | undefined
/** The vendor's response for each first night. It may be late, or a refusal. */
let offers: Record<string, () => HotelRecord[] | Promise<HotelRecord[]>> = {}
const hotelFor = (room: string): HotelRecord[] => [
  {
    hotelCode: 'H1',
    hotelGroupCode: 'G',
    mxHotel: { code: 'H1', descript: '听雨楼' },
    productRoomList: [{ roomDescript: room, isFull: 'false', roomMinPrice: 100 }],
  },
]
const calls = [
  vendor.post<HotelRecord[], { fromDate: string }>('/api/hotel/hotelListAllNew.json', ({ params }) =>
    offers[params.fromDate]!(),
  ),
  vendor.get('/shopapi/aggregateTypeGoods/listAllGoodsDetailByParentCode', () => null),
  vendor.post<object>('/api/member/queryCommentPage', () => ({ result: 0, retVal: { datas: [] } })),
  features.post<HotelAddOn>('/marlixHotel/queryForDetail', () => addOn ?? refuse('没有这家酒店')),
  app.post('/hotel/queryForDetailByHotelCode', () => refuse('没有这家酒店')),
  hotels.post('/qvdoHotelFavorite/userHotelFavoriteData', () => null),
]
const text = () => document.querySelector('.hotel-detail')?.textContent ?? ''
const shows = (part: string) => vi.waitFor(() => expect(text()).toContain(part))
const stayFrom = (date: string) =>
  useStore().setCalendar(stayOf(date, `${date.slice(0, 8)}${Number(date.slice(8)) + 1}`))

beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2030-05-01T12:00:00+08:00') })
  answerFetch(...calls)
  await relaunch('/pages/home/main')
  useStore().setToken('T')
})
afterEach(() => void vi.useRealTimers())

it('shows the rooms for the dates on the screen, whichever response arrives last', async () => {
  let comeLate: (hotels: HotelRecord[]) => void = () => {}
  offers = {
    '2030-05-10': () => hotelFor('十日的房'),
    '2030-05-11': () => new Promise((resolve) => (comeLate = resolve)),
    '2030-05-12': () => hotelFor('十二日的房'),
  }
  stayFrom('2030-05-10')
  await open(PAGE, { code: 'H1' })
  await shows('十日的房')
  stayFrom('2030-05-11')
  await nextTick()
  expect(text()).toContain('听雨楼')
  expect(text()).not.toContain('十日的房')
  stayFrom('2030-05-12')
  await shows('十二日的房')
  comeLate(hotelFor('十一日的房'))
  await new Promise((resolve) => setTimeout(resolve, 30))
  expect(text()).toContain('十二日的房')
})

it('reloads the rooms when the visitor comes back, and shows the earlier ones until then', async () => {
  offers = { '2030-05-10': () => hotelFor('两间') }
  stayFrom('2030-05-10')
  await open(PAGE, { code: 'H1' })
  await shows('两间')
  await open('/pages/search/main')
  const requests: ((hotels: HotelRecord[]) => void)[] = []
  offers['2030-05-10'] = () => new Promise((resolve) => requests.push(resolve))
  await back()
  await vi.waitFor(() => expect(requests).toHaveLength(1))
  expect(text()).toContain('两间')
  requests[0]!(hotelFor('一间'))
  await shows('一间')
})

it('keeps showing the hotel, but no rooms, if none are available for other dates', async () => {
  offers = { '2030-05-10': () => hotelFor('十日的房'), '2030-05-11': () => [] }
  stayFrom('2030-05-10')
  await open(PAGE, { code: 'H1' })
  await shows('十日的房')
  stayFrom('2030-05-11')
  await shows('所选日期暂无可订房型')
  expect(text()).toContain('听雨楼')
})

it('shows a hotel without tonight’s rooms if the chosen days aren’t on sale yet, and offers other days', async () => {
  offers = {
    '2030-05-01': () => [],
    '2031-04-30': () => [],
    '2030-05-10': () => hotelFor('十日的房'),
  }
  stayFrom('2031-04-30')
  await open(PAGE, { code: 'H1' })
  await shows('没有查询到酒店数据')
  expect(document.querySelector('.date-bar')?.textContent).toContain('04-30')
  await relaunch('/pages/home/main')

  offers['2030-05-01'] = () => hotelFor('今晚的房')
  await open(PAGE, { code: 'H1' })
  await shows('所选日期暂无可订房型')
  expect(text()).toContain('听雨楼')
  expect(text()).not.toContain('今晚的房')
  stayFrom('2030-05-10')
  await shows('十日的房')
})

it('says that a hotel could not be found, and offers a retry to a visitor who doesn’t leave the page', async () => {
  offers = { '2030-05-10': () => refuse('系统繁忙') }
  stayFrom('2030-05-10')
  await open(PAGE, { code: 'H1' })
  await vi.waitFor(() => expect(layer.dialogs[0]?.options.title).toBe('查询不到酒店详情'))
  layer.dialogs[0]!.answer(false)
  offers = { '2030-05-10': () => hotelFor('十日的房') }
  document.querySelector<HTMLElement>('.load-failed button')!.click()
  await shows('十日的房')
})

it('opens the VR tour with its complete URL', async () => {
  offers = { '2030-05-10': () => hotelFor('十日的房') }
  addOn = { hotelId: '1', vrUrl: 'https://vr.example/tour?id=7&turns=1' }
  stayFrom('2030-05-10')
  await open(PAGE, { code: 'H1' })
  await shows('VR看店')
  document.querySelector<HTMLElement>('.vr')!.click()
  const { searchParams } = new URL(shownUrl()!, 'http://app')
  expect(searchParams.get('url')).toBe(addOn.vrUrl)
})
