import { expect, it } from 'vitest'
import { vendor } from '../../../../sandbox/server'
import { answerFetch } from '../../../../sandbox/server/testing'
import { goodsCard } from './card'
import { asGoods, inFlashSale } from './goodsOnSale'
import { fetchScannedLink, readGoodsLink } from './link'
import type { BlindBox, FlashResponse } from './records'

it.each([
  [
    { id: '7', distributorId: '5', distributorMemberId: '6' },
    { id: '7', promoter: { distributorId: '5' } },
  ],
  [{ id: '7', productType: 'other' }, { productType: '' }],
  // A scanned link replaces the rest of the query.
  [
    { id: '7', distributorId: '5', q: encodeURIComponent('https://h/t?id=8&productType=blindBox') },
    { id: '8', productType: 'blindBox', promoter: {} },
  ],
])('reads the query %j', (query: Record<string, string>, link) => expect(readGoodsLink(query)).toMatchObject(link))

it.each([
  [
    { id: 9, productType: 'flash', flashTimeSlotRelitionId: 3, distributorId: 5, distributorMemberId: 6 },
    {
      id: '9',
      productType: 'flash',
      flashTimeSlotRelitionId: '3',
      promoter: { distributorId: '5', distributorMemberId: '6' },
    },
  ],
  // The `productType` of a code is ignored unless it is "flash" or "blindBox".
  [
    { id: 9, productType: 'snapshopt' },
    { id: '9', productType: '' },
  ],
  [null, { id: '' }],
])('converts a scanned code for %j to the link %j', async (value, link) => {
  answerFetch(vendor.get<object>('/api/shop/getWxacodeParams', () => ({ value: JSON.stringify(value) })))
  expect(await fetchScannedLink('x1', readGoodsLink({}))).toMatchObject(link)
})

const goods = { id: 'G1', name: '茶', price: 20, stock: 9, logo: 'logo' }

it('shares a link to the goods for sale, even from an order', () => {
  const promoter = { distributorId: '5', distributorOpenId: 'o5' }
  const link = { ...readGoodsLink({ id: 'line', productType: 'snapshopt' }), promoter: {} }
  const root = '/pages/shopPKG/marlix/detail'
  expect(goodsCard(goods, link)).toEqual({ title: '茶', imageUrl: 'logo', path: `${root}?id=G1` })

  const flashGoods = { id: 'F1', goodsId: 'G1', timesId: 'T', startTime: 's', endTime: 'e', price: 9, number: 2 }
  const sale = inFlashSale({ goods, flashGoods, now: '' } satisfies FlashResponse)
  expect(sale).toMatchObject({ price: 9, stock: 2, shopGoodsConfig: { preStartTime: 's' } })
  expect(goodsCard(sale, { ...link, flashTimeSlotRelitionId: 'T', promoter }).path).toBe(
    `${root}?id=G1&productType=flash&flashTimeSlotRelitionId=T&distributorOpenId=o5&distributorId=5`,
  )

  const box = { ...goods, id: 'B1', activityGoodsId: 'A1', activityPrice: 49, activityStock: 3 } as BlindBox
  expect(asGoods(box)).toMatchObject({ id: 'A1', price: 49, stock: 3 })
  expect(goodsCard(asGoods(box), link).path).toBe(`${root}?id=B1&productType=blindBox`)
})
