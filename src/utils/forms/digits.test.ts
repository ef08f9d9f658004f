import { expect, it } from 'vitest'
import { digitsOf } from './digits'

it.each([
  ['+86 138 0000 1001', '', '13800001001'],
  ['8613', '', '8613'],
  ['138-0000-10015', '', '13800001001'],
  // Typed into the middle of a full field.
  ['138900001001', '13800001001', '13800001001'],
  ['13900001001', '13800001001', '13900001001'],
])('%s typed into a phone field with "%s" gives %s', (text, before, digits) => {
  expect(digitsOf(text, 11, before)).toBe(digits)
})
