import { expect, it } from 'vitest'
import { openingText, phonesOf, scenicLevel, withBreaks } from './scenicFacts'

it.each([
  ['04', 4],
  ['00', undefined],
  ['06', undefined],
  ['', undefined],
  [null, undefined],
])('counts the “A” of the level %j: %j', (level, count) => expect(scenicLevel(level)).toBe(count))

it.each([
  [{ openStartMonth: 1, openEndMonth: '1' }, '全年开放 08:00~17:30'],
  [{ openStartMonth: 5, openEndMonth: 10 }, '08:00~17:30'],
  [{ openStartMonth: 5 }, '08:00~17:30'],
  [{ openStartMonth: 1, openEndMonth: 1, openStartTime: null, openEndTime: null }, '全年开放 '],
  [{}, ''],
])('describes the opening times of %j as %j', (season, text) =>
  expect(openingText({ openStartTime: '08:00', openEndTime: '17:30', ...season })).toBe(text),
)

it('returns every phone number, and converts line breaks of both kinds', () => {
  expect(phonesOf('0850-5551001,13800001234')).toEqual(['0850-5551001', '13800001234'])
  expect(phonesOf(null)).toEqual([])
  expect(withBreaks('a\r\nb\nc')).toBe('<div>a<br>b<br>c</div>')
})
