import { beforeAll, expect, it, vi } from 'vitest'
import { relaunch } from '@/kit/nav'
import { shownUrl, startPages } from '@/kit/testing'
import { stayOf } from '@/pages/hotelPKG/stay'
import { useStore } from '@/store'
import { addDays, destinationDate } from '@/utils/dates'
import type { TripCard } from './api'
import { hasRooms, openCard, openHotel, openOrder, openRecommendation } from './cards'

beforeAll(() => startPages())

const HOME = '/pages/home/main'
async function opens(run: () => void, url: string) {
  await relaunch(HOME)
  run()
  await vi.waitFor(() => expect(shownUrl()?.replace('&hotelGroupCode=', '')).toBe(url))
}
const later = (days: number) => addDays(destinationDate(), days)
const hotel = (code: string) => `/pages/hotelPKG/hotelDetail/main?code=${code}`
const card = (cardDataType: number | string, more: Partial<TripCard> = {}): TripCard => ({
  cardDataType,
  cardDataId: 5,
  ...more,
})
const extra = (record: object) => ({ extraData: JSON.stringify(record) })

it.each<[TripCard, string]>([
  [card(0), '/pages/indexPKG/hotelDetail/main?id=5'],
  [card('1'), '/pages/scenicPKG/detail/main?id=5'],
  [card(7, { marlixCode: 'A', ...extra({ mxHotelCode: 'B' }) }), hotel('A')],
  [card(7, extra({ mxHotelCode: 'B' })), hotel('B')],
  [card(7, { introduction: 'C' }), hotel('C')],
  [card(7, { introduction: 'C', extraData: 'no JSON' }), hotel('C')],
  // If there is extra data, the code must be in it.
  [card(7, { introduction: 'C', ...extra({}) }), HOME],
  [card(7), HOME],
  [card(8, extra({ mxHotelCode: 'B' })), hotel('B')],
  [card(8, { introduction: 'C' }), '/pages/indexPKG/foodsDetail/main?id=5'],
  [card(12), HOME],
])('opens from the card %j the page %s', (one, url) => opens(() => openCard(one), url))

it.each([
  ['the day of the card', 3, `&date=${later(3)}`],
  ['no certain day if that day is over', -1, ''],
])('offers the products of a place for %s', (_, day, query) =>
  opens(() => openCard(card(4), later(day)), `/pages/indexPKG/shopingDetail/main?id=5${query}`),
)

it('offers rooms at the hotel that a restaurant belongs to, with or without extra data', async () => {
  for (const one of [card(8, { introduction: 'C', ...extra({ opentimes: '全天' }) }), card(8, { introduction: 'C' })]) {
    expect(hasRooms(one)).toBe(true)
    await opens(() => openHotel(one), hotel('C'))
  }
  expect(hasRooms(card(8, { introduction: '' }))).toBe(false)
})

it.each<[string, TripCard, day: number, stay: [from: number, to: number]]>([
  ['the night of the card', card(7, { marlixCode: 'A' }), 6, [6, 7]],
  ['the chosen stay if it includes that night', card(7, { marlixCode: 'A' }), 3, [2, 4]],
  ['the chosen stay if the hotel is booked', card(7, { marlixCode: 'A', orderList: [] }), 6, [2, 4]],
  ['the chosen stay if the day is over', card(7, { marlixCode: 'A' }), -1, [2, 4]],
])('offers rooms for %s', async (_, one, day, stay) => {
  const dates = ([from, to]: [number, number]) => stayOf(later(from), later(to))
  useStore().setCalendar(dates([2, 4]))
  await opens(() => openCard(one, later(day)), hotel('A'))
  expect(useStore().calendar).toEqual(dates(stay))
})

it('opens recommended travel guides and restaurants, or the hotel that a restaurant belongs to', async () => {
  const place = { relationId: 5, relationName: '' }
  await opens(() => openRecommendation({ ...place, relationType: 8, marlixCode: 'A' }), hotel('A'))
  await opens(() => openRecommendation({ ...place, relationType: 8 }), '/pages/indexPKG/foodsDetail/main?id=5')
  await opens(() => openRecommendation({ ...place, relationType: '9' }), '/pages/indexPKG/strategyDetail/main?id=5')
})

it('offers rooms at a recommended hotel for the night of the day on which it is shown', async () => {
  useStore().setCalendar(stayOf(later(2), later(4)))
  const place = { relationId: 5, relationName: '', relationType: 7, marlixCode: 'A' }
  await opens(() => openRecommendation(place, later(6)), hotel('A'))
  expect(useStore().calendar).toEqual(stayOf(later(6), later(7)))
})

it.each([
  [1, '/pages/scenicPKG/marlixTicket/ticketOrderInfo?orderCode=N1&productType=ticket'],
  ['2', '/pages/hotelPKG/order/detail?orderNo=N1&hotelCode=H1'],
  [3, '/pages/shopPKG/marlix/order?orderId=N1'],
])('opens an order of type %s', (orderType, url) =>
  opens(() => openOrder({ orderId: 'N1', orderType, orderStatus: 3, merchantId: 'H1' }), url),
)
