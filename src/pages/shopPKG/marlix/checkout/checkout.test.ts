import { expect, it } from 'vitest'
import type { GoodsOnSale } from '../goodsOnSale'
import type { Purchase } from '../purchase'
import { amountsOf, freightText } from './amounts'
import { readPurchase } from './purchaseQuery'
import { writeOrder } from './writeOrder'

it.each([
  ['a coupon and freight', 12.5, 3, 5, { deliveryPrice: 8 }, 40.5],
  ['a coupon worth more than the goods', 9.9, 1, 20, { deliveryPrice: 8 }, 8],
  ['freight that is paid on delivery', 10, 1, 0, { deliveryPrice: 25, chargingType: 3 }, 10],
  ['no freight', 0.1, 3, 0, null, 0.3],
])('adds up the total with %s', (_, price, num, discountPrice, freight, total) => {
  expect(amountsOf({ price, num }, { discountPrice }, freight).total).toBe(total)
})

it.each([
  [{ chargingType: 3, deliveryPrice: 25 }, '到付'],
  [{ resultCode: 1, freeDeliveryPrice: 99 }, '该地区不在配送范围内'],
  [{ deliveryPrice: 0, freeDeliveryPrice: 99 }, '免运费(满￥99包邮)'],
  [{ deliveryPrice: 8 }, '￥8'],
])('describes the delivery fee %j', (freight, text) => expect(freightText(freight)).toBe(text))

it.each<Record<string, string>>([
  {},
  { goodsId: '1', num: '0', price: '1' },
  { goodsId: '1', num: '1.5', price: '1' },
  { goodsId: '1', num: '1' },
])('returns undefined for the query %j', (query) => expect(readPurchase(query)).toBeUndefined())

const plain: Purchase = { goodsId: 'G1', num: 2, price: 5, delivery: '1', skuId: 'S1' }
const order = (purchase: Partial<Purchase>, vrType = '') =>
  writeOrder(
    {
      goods: { id: 'G1', name: '', price: 5, hotelCode: 'H1', vrType } as GoodsOnSale,
      purchase: { ...plain, ...purchase },
      recipient: { contact: '138', receiver: '林' },
      remark: '',
      total: 10,
    },
    { user: { openId: 'me', nick: '我', avatar: 'face' }, member: { memberId: '7' } },
  )

const flash = { productType: 'flash', flashId: 'F1', flashGoodsId: 'FG', timesId: 'T1' } as const
const group = { productType: 'group', groupGoodsId: 'C1', groupNumber: 3 } as const
const box = { productType: 'blindBox', activityGoodsId: 'B1' } as const

it('sends only the fields that this kind of purchase needs', () => {
  const { listShopGoods, ...rest } = order({})
  expect(rest).toMatchObject({ original: 1, channel: 'wechat', totalPrice: 10, scCouponNo: null })
  expect(JSON.stringify([rest, listShopGoods])).not.toMatch(/flashId|groupGoodsId|blindBoxId|timesId/)

  const inSale = order(flash)
  expect(inSale).toMatchObject({ original: 11, flashId: 'F1', timesId: 'T1' })
  expect(inSale.listShopGoods[0]).toMatchObject({ goodsId: 'FG', id: 'F1', skuId: 'S1', number: 2 })
  expect(order(box)).toMatchObject({ original: 'blindBox', channel: 'mini_app', timesId: 'B1', mobile: '138' })
  expect([order({}, 'tour'), order(flash, 'tour'), order(group, 'tour')].map(({ original }) => original)).toEqual([
    12, 13, 16,
  ])
})

it('opens a new group, or joins the group of another order', () => {
  expect(order(group)).toMatchObject({ original: 15, groupLeaderOpenid: 'me', leaderOrderNo: '', nickName: '我' })
  const joined = order({ ...group, groupLeaderOpenid: 'you', leaderOrderNo: 'L1' })
  expect(joined).toMatchObject({ groupLeaderOpenid: 'you', leaderOrderNo: 'L1' })
  expect(joined.listShopGoods[0].groupNumber).toBe(3)
})
