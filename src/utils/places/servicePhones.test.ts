import { expect, it } from 'vitest'
import { phoneNumberIn } from './servicePhones'

it.each([
  ['前台2 0850-5577901', '0850-5577901'],
  ['售后（24小时）0850-5577901-12', '0850-5577901-12'],
  ['小李 +86-13800001001', '13800001001'],
  ['4008200100', '4008200100'],
  // No known format: the text is used as it is.
  ['12301', '12301'],
  ['0850 557 7901', '0850 557 7901'],
])('finds the phone number in "%s"', (text, number) => expect(phoneNumberIn(text)).toBe(number))
