import { expect, it } from 'vitest'
import { breakLines, estimate, saleTimeText } from './posterText'

it.each([
  ['活动时间', 12, 48],
  ['起', 16, 16],
  ['¥88.5', 10, 10 + 11 + 2.7 + 5.5],
])('estimates the width of %s at size %i: %d', (text, size, width) => expect(estimate(text, size)).toBeCloseTo(width))

it.each([
  ['一二三四', 4, ['一二三四']],
  ['一二三四五', 4, ['一二三四', '五']],
  ['一二三四五六七八九', 4, ['一二三四', '五六七...']],
  ['', 4, []],
])('breaks %s after %i letters', (text, letters, lines) => expect(breakLines(text, 10, letters * 10, 2)).toEqual(lines))

it.each([
  [{}, ''],
  [{ preStartTime: '2024-05-01 08:00:00', preEndTime: '2099-12-31 00:00:00' }, '05-01 08:00起长期有效'],
  [{ preStartTime: '2024-05-01 08:00:00', preEndTime: '2024-06-01 20:00:00' }, '05-01 08:00 至 06-01 20:00'],
])('describes the sale time of %o as "%s"', (goods, text) => expect(saleTimeText(goods)).toBe(text))
