import { expect, it } from 'vitest'
import { calendarOf, daysAround } from './calendar'
import { calendarPeriods, dayName, firstBookableDay, nextDays, nextPeriod } from './days'
import { onSale } from './testing'

/** A Wednesday, at the destination. */
const at = (time: string, date = '2024-05-01') => Date.parse(`${date}T${time}+08:00`)

it.each([
  ['at once', {}, {}, '12:00', '2024-05-01'],
  ['after today’s sale', {}, { todayBuyEndTime: '17:00:00' }, '18:00', '2024-05-02'],
  ['a day ahead', { preTimeMin: 1 }, { todayBuyEndTime: '17:00:00' }, '16:00', '2024-05-02'],
  ['a day ahead, after today’s sale', { preTimeMin: 1 }, { todayBuyEndTime: '17:00:00' }, '18:00', '2024-05-03'],
  ['in a sale that is still to come', { preTimeMin: 1 }, { beginDate: '2024-06-10' }, '12:00', '2024-06-10'],
  ['in a sale that has begun today', { preTimeMin: 1 }, { beginDate: '2024-05-01 00:00:00' }, '12:00', '2024-05-02'],
  ['before dawn, when it is still yesterday in London', {}, {}, '00:30', '2024-05-01'],
])('returns the first day that can be booked: %s', (_, detail, rules, time, first) => {
  expect(firstBookableDay(onSale({ detail, rules }), at(time))).toBe(first)
})

it('searches forty days ahead, but no further than the product can be booked', () => {
  const end = (preTimeMax?: number) => nextPeriod(onSale({ detail: { preTimeMax } }), at('12:00'))[1]
  expect([end(90), end(10), end()]).toEqual(['2024-06-10', '2024-05-11', '2024-06-10'])
  const early = onSale({ rules: { beginDate: '2024-07-01' } })
  expect(nextPeriod(early, at('12:00'))).toEqual(['2024-07-01', '2024-08-10'])
})

it('loads the calendar month by month', () => {
  const periods = (preTimeMax?: number) =>
    calendarPeriods(onSale({ detail: { preTimeMax } }), at('12:00', '2024-12-20'))
  expect(periods(30)).toEqual([
    ['2024-12-20', '2024-12-31'],
    ['2025-01-01', '2025-01-19'],
  ])
  expect(periods()).toHaveLength(6)
  expect(periods()[5]).toEqual(['2025-05-01', '2025-05-31'])
})

it('offers the next open days', () => {
  const days = [
    { rsvDate: '2024-05-01', saleNum: 0 },
    { rsvDate: '2024-05-02', saleNum: 5, isClosed: 'T' as const },
    { rsvDate: '2024-05-03' },
    ...['04', '05', '06', '07'].map((day) => ({ rsvDate: `2024-05-${day}`, saleNum: 1 })),
  ]
  const offered = (onlyBuyToday: 'T' | 'F', wanted?: string) =>
    nextDays(days, onSale({ rules: { onlyBuyToday } }), wanted).map((day) => day.rsvDate)
  expect(offered('F')).toEqual(['2024-05-04', '2024-05-05', '2024-05-06'])
  expect(offered('T')).toEqual(['2024-05-04'])
  expect(offered('F', '2024-05-06')).toEqual(['2024-05-06', '2024-05-07'])
  expect(offered('F', '2024-05-02')).toEqual(['2024-05-04', '2024-05-05', '2024-05-06'])
  expect(offered('T', '2024-05-06')).toEqual(['2024-05-04'])
  expect(['2024-05-01', '2024-05-02', '2024-05-03'].map((day) => dayName(day, at('12:00')))).toEqual([
    '今天',
    '明天',
    '周五',
  ])
})

/* ---------- the calendar ---------- */

const sold = (rsvDate: string, saleNum = 5) => ({ rsvDate, saleNum, isClosed: 'F' as const, realPrice: 80 })

it('returns six months, starting with the first bookable day', () => {
  const months = calendarOf('2024-11-30', [sold('2024-12-07')], ['2025-01-01'])
  expect(months.map(({ currentTitle }) => currentTitle)).toEqual([
    '2024年11月',
    '2024年12月',
    '2025年01月',
    '2025年02月',
    '2025年03月',
    '2025年04月',
  ])
  const [, december, january, february] = months
  // 1 December is a Sunday, 1 February a Saturday.
  expect([december, february].map((month) => month!.days.findIndex(({ day }) => day))).toEqual([0, 6])
  const marked = [december, january].flatMap((month) => month!.days.filter(({ isWeek }) => isWeek))
  expect(marked.map(({ day, price, isClosed }) => [day, price, isClosed])).toEqual([
    ['2024-12-07', 80, 'F'],
    // A holiday is marked even if nothing is sold.
    ['2025-01-01', '', 'T'],
  ])
})

it.each([
  ['from the day before', '2024-11-06', ['2024-11-05', '2024-11-06', '2024-11-07']],
  ['from the chosen day if the day before is sold out', '2024-11-05', ['2024-11-05', '2024-11-06', '2024-11-07']],
  ['the first of the first month', '2024-11-01', ['2024-11-01', '2024-11-02', '2024-11-03']],
  ['the last of the last month', '2025-04-30', ['2025-04-30', undefined, undefined]],
  ['the last two days of the last month', '2025-04-29', ['2025-04-29', '2025-04-30', undefined]],
])('returns the days around a choice: %s', (_, chosen, around) => {
  const daily = ['2024-11-01', '2024-11-05', '2024-11-06', '2025-04-30'].map((day) => sold(day))
  const days = daysAround(calendarOf('2024-11-01', [...daily, sold('2024-11-04', 0)], [], chosen), chosen)
  expect(days.map(({ day }) => day)).toEqual(around)
  expect(days.filter(({ isSelect }) => isSelect)).toHaveLength(1)
})
