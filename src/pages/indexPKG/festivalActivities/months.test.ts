import { expect, it } from 'vitest'
import { monthsAround } from './months'

it('returns the months from ten before to ten after, across the turn of the year', () => {
  const months = monthsAround('2024-12-01')
  expect([months.length, months[0], months.at(-1)]).toEqual([21, '2024-02-01', '2025-10-01'])
})
