import { expect, it, vi } from 'vitest'
import * as filters from './filters'

type Formatter = (...args: never[]) => unknown

it.each<[keyof typeof filters, unknown[], unknown]>([
  ['amount', [9999], '9999'],
  ['amount', [10_000], '1万'],
  ['amount', [12_345], '1.2万'],
  ['amount', [99_999], '10万'],
  ['amount', [125_000], '13万'],
  ['fenToYuan', [undefined], '0'],
  ['fenToYuan', [5], '0.05'],
  ['fenToYuan', [1230], '12.30'],
  ['fenToYuan', [100_000_000], '1000000'],
  ['price', [1234], '12.34'],
  ['price', [5, 0], '0'],
  ['price', [150, 0], '2'],
  ['price', ['12.9'], '0.12'],
  ['price', [undefined], 'NaN'],
  ['fixZero', [0], '00'],
  ['fixZero', [12], '12'],
  ['fmtIdCard', ['529901199001011234'], '529*****1234'],
  ['fmtIdCard', ['H123456'], 'H1*****56'],
  ['fmtIdCard', ['H123'], 'H123'],
  ['fmtIdCard', [512345678], '512*****5678'],
  ['fmtIdCard', [null], ''],
  ['fmtPhone', ['13800000001'], '138****0001'],
  ['fmtPhone', [null], ''],
  ['formatCount', [0], ''],
  ['formatCount', [999], 999],
  ['formatCount', [1000], '1k'],
  ['formatCount', [1290], '1.2k'],
  ['formatCount', [99_999], '99.9k'],
  ['formatCount', [100_000], '99k'],
  ['formatDate', ['2024-03-05 08:07:06'], '2024-03-05 08:07:06'],
  ['formatDate', ['2024-03-05', 'yy/M/d q'], '24/3/5 1'],
  ['formatDate', [null], ''],
  ['formatDate', ['2024-03-05T08:07:06'], '2024-03-05 08:07:06'],
  ['formatDate', ['soon'], ''],
  ['isAmount', [0], true],
  ['isAmount', ['12.5'], true],
  ['isAmount', [null], false],
  ['isAmount', [''], false],
  ['isAmount', ['面议'], false],
  ['isReduced', ['168', '198'], true],
  ['isReduced', [168, 168], false],
  ['isReduced', ['99', '100'], true],
  ['isReduced', [168, null], false],
  ['isReduced', [null, 45], true],
  ['km', [null], ''],
  ['km', [''], ''],
  ['km', ['near'], ''],
  ['km', [0], '当前位置'],
  ['km', [10], '10m'],
  ['km', [999.5], '1000m'],
  ['km', [1499], '1km'],
  ['km', [99_999], '100km'],
  ['km', [100_000], '>100km'],
  ['hexToRgba', ['#1280E4', 0.2], 'rgba(18,128,228, 0.2)'],
  ['hexToRgba', ['1280e4', 1], 'rgba(18,128,228, 1)'],
  ['minute', [89], '1'],
  ['minute', [90], '2'],
  ['px2vw', [20], '5.333vw'],
  ['px2vw', [20, true], '2.667vw'],
  ['replacePreStr', ['/pages/my', '/pages'], '/my'],
  ['judgeEndStr', ['a.pdf', '.pdf'], true],
  ['validatePhone', ['13800000001'], true],
  ['validatePhone', ['12800000001'], false],
  ['validatePhone', ['1380000000'], false],
  ['validatePhone', ['138000000011'], false],
  ['validatePhone', ['1380000000a'], false],
  ['filterNulls', [{ a: 0, b: '', c: null, d: [], e: [1], f: false }], { a: 0, e: [1] }],
  ['filterNulls', [[1]], {}],
])('%s(%j) is %j', (name, args, result) => {
  expect((filters[name] as Formatter)(...(args as never[]))).toEqual(result)
})

it('converts lengths by the width of the window', () => {
  vi.stubGlobal('innerWidth', 375)
  expect([filters.rpxtopx(750), filters.pxtorpx(100), filters.pxtorpx(undefined)]).toEqual([375, 200, 0])
})

it('returns the destination’s date, wherever the phone is', () => {
  vi.useFakeTimers({ now: new Date('2024-12-31T17:00:00Z') })
  expect([filters.todayAndTomorrow(), filters.todayAndTomorrow('tomorrow')]).toEqual(['2025-01-01', '2025-01-02'])
  vi.useRealTimers()
})

it.each([-1, 0, 3, 5, 9])('draws up to %i different elements and leaves the list as it was', (count) => {
  const list = [1, 2, 3, 4, 5]
  const drawn = filters.elesFromArray(list, count)
  expect(drawn).toHaveLength(Math.max(0, Math.min(count, 5)))
  expect(new Set(drawn.filter((one) => list.includes(one))).size).toBe(drawn.length)
  expect(list).toEqual([1, 2, 3, 4, 5])
})
