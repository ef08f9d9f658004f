import { expect, it } from 'vitest'
import { createPinia, setActivePinia } from 'pinia'
import { vendor } from '../../../sandbox/server'
import { answerFetch } from '../../../sandbox/server/testing'
import vendorShop from '../../../sandbox/vendorShop'
import { fetchGoodsBlocks, fetchMemberGoods } from './memberGoods'

it('returns the goods for points in the operator’s order, followed by any others', async () => {
  setActivePinia(createPinia())
  answerFetch(...vendorShop)
  const ids = (await fetchGoodsBlocks()).at(-1)!
  expect(ids).toEqual(['84008', '84004', '84006'])
  expect((await fetchMemberGoods(ids)).map(({ id }) => `${id}`)).toEqual(ids)

  const answer = [{ id: 5 }, { id: 9 }, null, { id: 7 }]
  answerFetch(vendor.get<unknown>('/api/shop/shopGoodsTemplate.json', () => answer))
  expect((await fetchMemberGoods(['7', '5'])).map(({ id }) => id)).toEqual([7, 5, 9])
})
