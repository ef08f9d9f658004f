import { expect, it } from 'vitest'
import { identityCodeValidEasy } from './identityCode'

it.each([
  ['11010519491231002X', true],
  ['110105194912310021', false], // another last character
  ['11010519491231002x', false],
  ['529901198804123703', true],
  ['110105491231002', false], // fifteen digits, as before the year 2000
  ['110105194913310021', false], // a thirteenth month
  ['991105194912310024', false], // no such province
  ['1101051949123100', false],
  ['830000199005151234', true], // a residence permit for people from Taiwan
  ['911156198108030025', true], // a permanent resident's old card
  ['944156198108030023', true], // and a new one, from Guangdong
  ['901156198108030023', false], // from no province
])('accepts %s as an identity number: %s', (number, valid) => {
  expect(identityCodeValidEasy(number)).toBe(valid)
})
