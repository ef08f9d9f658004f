import { expect, it } from 'vitest'
import { priceOf } from './api'

it.each([
  [
    { price: 1990, credit: 500 },
    { money: 1990, points: '+5积分' },
  ],
  [
    { price: 1990, credit: 0 },
    { money: 1990, points: '' },
  ],
  [{ price: 0, credit: 150 }, { points: '1.5积分' }],
  [
    { price: 0, credit: 0 },
    { money: 0, points: '' },
  ],
  [
    { price: null, credit: null },
    { money: '', points: '' },
  ],
])('returns for %j the price %j', (goods, price) => {
  expect(priceOf(goods)).toEqual(price)
})
