import { expect, it } from 'vitest'
import type { PrizeType, Reward } from '../prizes'
import { slicesOf } from './slices'

it.each<[PrizeType[], string]>([
  [[], ''],
  [[1], '1 -'],
  [[1, 2, 6, 3], '1 2 3 -'], // gift bags aren't on the wheel
  [[1, 2, 3, 1], '1 2 - 3 1 -'],
])('arranges prizes of the types %j as the slices "%s"', (types, slices) => {
  const rewards = types.map((prizeType, index): Reward => ({ uuid: `${index}`, name: '', prizeType }))
  expect(
    slicesOf(rewards)
      .map(({ reward }) => reward?.prizeType ?? '-')
      .join(' '),
  ).toBe(slices)
})
