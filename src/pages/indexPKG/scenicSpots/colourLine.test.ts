import { expect, it } from 'vitest'
import { levelOf, openTime } from './colourLine'

it.each([
  [{ openStartMonth: 3, openEndMonth: 10 }, '3月~10月 08:00~18:00'],
  [{ openStartMonth: 1, openEndMonth: '1' }, '全年开放 08:00~18:00'],
  [{ openStartMonth: null, openEndMonth: 10 }, ''],
  [{ openStartMonth: 3, openEndMonth: null }, ''],
])('describes the opening times of an area with %j as "%s"', (months, text) => {
  expect(openTime({ ...months, openStartTime: '08:00', openEndTime: '18:00' })).toBe(text)
})

it.each([
  [5, 5],
  ['05', 5],
  [6, undefined],
  [0, undefined],
  ['省级', undefined],
  [null, undefined],
])('shows the level %j as %j', (scenicLevel, level) => {
  expect(levelOf({ scenicLevel })).toBe(level)
})
