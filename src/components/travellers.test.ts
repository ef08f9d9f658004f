import { expect, it } from 'vitest'
import { isIdCard } from './travellers'

it.each([
  ['529901198804123703', true],
  ['52990119880412370X', true],
  ['52990119880412370x', true],
  ['529901880412370', true],
  ['', false],
  ['52990119881312370X', false], // a thirteenth month
  ['52990119880412370', false], // one digit short
  ['5299011988041237030', false],
  ['E51280937', false],
])('%s as the number of an identity card: %s', (number, right) => {
  expect(isIdCard(number)).toBe(right)
})
