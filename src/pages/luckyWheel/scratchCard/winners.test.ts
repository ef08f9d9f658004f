import { expect, it } from 'vitest'
import { maskWinner } from './winners'

it.each([
  ['罗', '罗**'],
  ['石青', '石**'],
  ['沈听澜', '沈听**'],
  ['欧阳小满', '欧阳**'],
  ['', ''],
  [null, ''],
])('shows the winner %s as %s', (name, masked) => {
  expect(maskWinner(name)).toBe(masked)
})
