import { expect, it } from 'vitest'
import { readPlace } from './places'
import type { Place, PlaceKind, PlaceRecord } from './places'

it.each<[what: string, kind: PlaceKind, record: PlaceRecord, place: Partial<Place>]>([
  ['a hotel', '1', { hotelName: '揽云', telephone: '1;2' }, { title: '揽云', imgList: [], phones: ['1', '2'] }],
  ['a restaurant with only a cover', '2', { storeName: '社饭馆', coverPath: 'a', detailPath: [] }, { imgList: ['a'] }],
  ['a restaurant with pictures', '2', { coverPath: 'a', detailPath: ['b', 'c'] }, { imgList: ['b', 'c'] }],
  ['opening hours in one field', '4', { name: '茶市', businessTime: '全天' }, { title: '茶市', businessTime: '全天' }],
  [
    'opening hours in two fields',
    '5',
    { businessStartTime: '06:00', businessEndTime: '21:00' },
    { businessTime: '06:00-21:00' },
  ],
  ['opening hours without an end', '6', { startTime: '06:00' }, { businessTime: '' }],
  ['a picture with commas in its URL', '6', { detailImgs: ['a?w_1,h_2'] }, { imgList: ['a?w_1,h_2'] }],
  ['malformed lists', '5', { image: 'a' as never, phone: null }, { imgList: ['a'], phones: [] }],
])('reads %s', (_, kind, record, place) => {
  expect(readPlace(kind, record)).toMatchObject(place)
})
