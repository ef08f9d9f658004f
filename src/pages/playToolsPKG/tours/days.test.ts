import { expect, it } from 'vitest'
import { addPlace, composeDays, lightDays, missingIn, placesOf, removePlace } from './days'
import { kindKeys, placeName } from './kinds'
import type { RouteDay, TourPlace } from './records'

const named = (name: string, more: Partial<TourPlace> = {}): TourPlace => ({ id: name, name, ...more })
const shops = Array.from({ length: 11 }, (_, index) =>
  named(`铺${index}`, index === 4 ? {} : { detailPath: ['a.jpg'] }),
)

it('distributes the proposed places among the days', () => {
  const days = composeDays({
    scenicVos: [named('山', { coverUrl: 'a.jpg' }), named('无图'), named('湖', { homeImage: 'b.jpg' }), named('洞')],
    shoppingVos: shops,
    foodMapVOSList: [[{ storeId: 7, storeName: '粉馆' }], null as never],
    hotelVosList: null,
  })
  const names = days.map((day) => kindKeys.map((key) => placesOf(day, key).map(placeName).join()))

  expect(days.map(({ name }) => name)).toEqual(['第1天', '第2天', '第3天', '第4天'])
  // A scenic area without a picture adds a day, but isn't in it. Shops without a picture are never used.
  expect(names).toEqual([
    ['山', '粉馆', '', '', '铺0,铺1,铺2', ''],
    ['湖', '', '', '', '铺3,铺5,铺6', ''],
    ['', '', '', '', '铺7,铺8,铺9', ''],
    ['', '', '', '', '铺10', ''],
  ])
  expect(days[0]).toMatchObject({ scenicIds: ['山'], foodIds: [7], hotelIds: [] })
  expect(missingIn(days)).toBe('每天请至少选择一家景区')
})

it('identifies a place by its kind and its id', () => {
  const route: RouteDay = { name: '第1天', scenicsInfo: [named('湖', { id: 5 })], scenicIds: [5] }
  const withHotel = addPlace(route, 'hotel', { hotelId: 5, hotelName: '湖畔酒店' })
  expect(missingIn([withHotel])).toBeUndefined()
  const without = removePlace(withHotel, 'hotel', '5')
  expect(without).toMatchObject({ scenicIds: [5], hotelIds: [], hotelManagementEntityList: [] })
  expect(missingIn([without])).toBe('每天请至少勾选一家酒店')
  expect(route).not.toHaveProperty('hotelIds')
})

it.each([
  ['no days', [], '每天请至少选择一家景区'],
  ['malformed lists', [{ name: '', scenicsInfo: {} as never, hotelIds: ['1'] }], '每天请至少选择一家景区'],
])('returns what is missing (%s)', (_, days, fault) => expect(missingIn(days)).toBe(fault))

it('removes the long texts of places, and for later also the distances', () => {
  const place = named('山', { description: '长'.repeat(9000), distance: 500 })
  const days = [{ name: '', scenicsInfo: [null as never, place] }]
  expect(lightDays(days)[0]!.scenicsInfo).toEqual([named('山', { distance: 500 })])
  expect(lightDays(days, true)[0]!.scenicsInfo).toEqual([named('山')])
})
