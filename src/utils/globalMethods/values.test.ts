/*
 * Checks the helpers for values, pictures, scanned links and scenic records by calling them
 * directly, without mocks. Tables of inputs serve where one assertion fits several cases;
 * elsewhere a list goes through `map`, so that one comparison covers it. The tests share no
 * records, which matters because `$fmtMxScenic` changes the one it gets. The thumbnail hosts come
 * from `settings`, so that test follows the configuration.
 */
import { expect, it } from 'vitest'
import { settings } from '@/settings'
import { $getPageQRCode } from './pages'
import { $imgReduce, $noImgUrl, $thumbnail, smallPicture } from './pictures'
import { $fmtMxScenic } from './scenic'
import { $isEmpty, $judgeSpace, $numberCalculate, $uuid, $value2label } from './values'

it.each([
  [0.1, '+', 0.2, 0.3],
  [1.25, '-', 0.5, 0.75],
  [2.5, '*', 3, 7.5],
  [1.1, '*', 1.1, 1.21],
  [1234, '/', 100, 12.34],
  [10, '/', 3, 3.33],
  ['1.005', '*', 1, 1.005],
] as const)('calculates that %s %s %s is %s', (a, operator, b, result) => {
  // `toBe` allows no tolerance, so a binary remainder such as 1.1 * 1.1 = 1.2100000000000002 would
  // fail. 10 / 3 has operands without decimals and gets the minimum of two, 3.33; '1.005' has
  // three and keeps them.
  expect($numberCalculate(a, b, operator)).toBe(result)
})

it('recognises empty values and blank texts', () => {
  expect([NaN, '', null, undefined, [], {}].map($isEmpty)).not.toContain(false)
  // A key counts even if its value is undefined, and a `Date` has no keys but isn't a plain
  // record.
  expect([0, false, ' ', [0], { a: undefined }, new Date()].map($isEmpty)).not.toContain(true)
  expect([' \r\n ', '', ' a '].map($judgeSpace)).toEqual([false, false, true])
})

it('finds the label of a value that is given as a number or a string', () => {
  const list = [{ dataValue: '2', dataName: '已预约' }]
  expect([$value2label(2, list), $value2label(3, list), $value2label(2, undefined)]).toEqual(['已预约', '', ''])
  expect($value2label('a', [{ id: 'a', name: '甲' }], 'id', 'name')).toBe('甲')
})

it('creates ids of the given length and radix, or in the format of a UUID', () => {
  expect($uuid()).toMatch(/^[0-9A-Za-z]{32}$/)
  expect($uuid(8, 2)).toMatch(/^[01]{8}$/)
  // Length 0 leaves the radix unused: the 4 is fixed, and the third group's successor starts with
  // one of 89AB.
  expect($uuid(0)).toMatch(/^[0-9A-F]{8}-[0-9A-F]{4}-4[0-9A-F]{3}-[89AB][0-9A-F]{3}-[0-9A-F]{12}$/)
})

it.each([
  ['https://a/b.jpg', 'https://a/b-small.jpg'],
  ['https://a/b.WMF', 'https://a/b-small.WMF'],
  ['https://a/b.JPG', 'https://a/b.JPG'],
  ['', ''],
])('derives the URL of the small version of %s: %s', (url, small) => {
  expect($imgReduce(url)).toBe(small)
})

it.each([
  ['https://a/b.jpg', 'https://a/b.jpg?size=mini'],
  // The operator has chosen this size.
  ['https://a/b.jpg?size=small', 'https://a/b.jpg?size=small'],
  [null, ''],
])('requests a small version of %s by %s', (url, small) => {
  expect(smallPicture(url, 'mini')).toBe(small)
})

it('returns smaller versions of pictures from two travel platforms', () => {
  const { FOLDER_THUMBNAIL_HOST: folder, NAMED_THUMBNAIL_HOST: named } = settings
  expect($thumbnail(`https://${folder}/a/b.jpg`)).toBe(`https://${folder}/320.0/a/b.jpg`)
  expect($thumbnail(`https://${named}/a_R_550_412.jpg`)).toBe(`https://${named}/a_R_300_225_R5_Q70_D.jpg`)
  expect($thumbnail('https://else/a_R_550_412.jpg')).toBe('https://else/a_R_550_412.jpg')
  expect($thumbnail('')).toBe($noImgUrl)
})

it('reads the query of a scanned link', () => {
  // `then` carries its own "?" and "&" encoded: decoding it before the split would cut it off at
  // "&c=2".
  const link = 'https://a/ticketDetailQRCode?id=5&name=%E9%9B%BE&then=%2Fpages%2Fa%3Fb%3D1%26c%3D2'
  const query = { id: '5', name: '雾', then: '/pages/a?b=1&c=2' }
  expect([link, encodeURIComponent(link), 'https://a/'].map($getPageQRCode)).toEqual([query, query, {}])
})

it("overwrites a scenic record with the vendor's data", () => {
  const own = { marlixScenicCode: 'S1', telephone: '1', distance: 7, coverUrl: 'own.jpg' }
  const info = { descript: '云隐山', scenicImageUrl: 'a.jpg;b.jpg', levelDesc: '5A', startTime: '08:00:00' }
  // Without `endTime` the closing time becomes '', while the missing phone and distance fall back
  // to the record's own '1' and 7.
  expect($fmtMxScenic({ ...own, marlixScenicInfo: info })).toMatchObject({
    name: '云隐山',
    imageList: ['a.jpg', 'b.jpg'],
    coverUrl: 'a.jpg',
    homeImage: 'a.jpg',
    scenicLevel: '05',
    areaTag: [],
    openStartTime: '08:00',
    openEndTime: '',
    telephone: '1',
    distance: 7,
  })
  expect($fmtMxScenic(own)).toBe(own)
  expect($fmtMxScenic(own)).toEqual({ ...own })
})
