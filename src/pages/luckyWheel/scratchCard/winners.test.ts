import { expect, it } from 'vitest'
import { maskName } from './winners'

it.each([
  ['罗', '罗**'],
  ['石青', '石**'],
  ['沈听澜', '沈听**'],
  ['欧阳小满', '欧阳**'],
  ['', ''],
  [null, ''],
])('the winner %s is shown as %s', (name, masked) => {
  expect(maskName(name)).toBe(masked)
})
