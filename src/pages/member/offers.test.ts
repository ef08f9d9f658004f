import { createPinia, setActivePinia } from 'pinia'
import { expect, it } from 'vitest'
import { refuse, vendor } from '../../../sandbox/server'
import { answerFetch } from '../../../sandbox/server/testing'
import { fetchOffers, offersOn } from './offers'

const list = (...items: object[]) => ({ type: 'goodList', items })
const groups = { type: 'groupList', items: [{ goodsId: 7 }] }
const [mall, ticket, hotel] = ['mall', 'ticket', 'hotel'].map((sourceType, id) => ({ id: `${id + 1}`, sourceType }))
const none = { goods: [], tickets: [], packages: [], hotels: [] }

it.each([
  ['leaves out the last of several lists', [list(hotel!), list(mall!), list(ticket!)], { goods: ['1'], hotels: ['3'] }],
  [
    'keeps the only list, and adds the goods of group purchases',
    [groups, list(ticket!, mall!)],
    { goods: ['1', '7'], tickets: ['2'] },
  ],
  ['returns `undefined` if there are only group purchases', [groups, list()], undefined],
  ['skips malformed blocks', [{ type: 'goodList', items: [null, mall!] }, { type: null }], { goods: ['1'] }],
])('%s', (_, blocks, ids) => {
  expect(offersOn(blocks)).toEqual(ids && { ...none, ...ids })
})

it('shows the other offers if the goods are refused because one of them is gone', async () => {
  setActivePinia(createPinia())
  answerFetch(
    vendor.get('/api/shop/shopGoodsTemplate', () => refuse('商品已下架')),
    vendor.post<object>('/api/hotel/listProductByGoodsCode', () => ({ resultInfo: [{ productCode: 'T2' }] })),
  )
  expect(await fetchOffers({ ...none, goods: ['1'], tickets: ['2'] })).toMatchObject([{ kind: 'ticket', code: 'T2' }])
  await expect(fetchOffers({ ...none, goods: ['1'] })).rejects.toBeTruthy()
})
