import { expect, it } from 'vitest'
import { digitsOf, documentNumberOf } from './digits'

it.each([
  ['+86 138 0000 1001', '', '13800001001'],
  ['8613', '', '8613'],
  ['0086 13800001001', '', '13800001001'],
  ['１３８００００１００１', '', '13800001001'],
  ['138-0000-10015', '', '13800001001'],
  // Typed into the middle of a full field.
  ['138900001001', '13800001001', '13800001001'],
  ['13900001001', '13800001001', '13900001001'],
])('%s typed into a phone field with "%s" gives %s', (text, before, digits) => {
  expect(digitsOf(text, 11, before)).toBe(digits)
})

it.each([
  ['110105 19491231 002x', '', '11010519491231002X'],
  ['１１０１０５１９４９１２３１００２Ｘ', '', '11010519491231002X'],
  ['税号：9152 9901 MA6D L4XJ 7K', '', '91529901MA6DL4XJ7K'],
  // Typed into the middle of a full field.
  ['110105919491231002X', '11010519491231002X', '11010519491231002X'],
])('%s typed into an identity or tax number "%s" gives %s', (text, before, number) => {
  expect(documentNumberOf(text, 18, before)).toBe(number)
})

it('keeps all characters of the numbers of other documents', () => {
  expect(documentNumberOf('\u202d军字第 １２３４５６７号\u202c', 18, '', true)).toBe('军字第1234567号')
})
