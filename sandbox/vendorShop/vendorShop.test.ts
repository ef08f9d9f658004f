import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { GoodsLine, ShopOrderRequest } from '@/pages/shopPKG/marlix/checkout/request'
import { pointsOf } from '../members/cardPoints'
import { resetState } from '../server/state'
import { visitors } from '../server'
import { entriesOf, flashResponse } from './activities'
import { goodsRecord } from './catalogue'
import { groupDetail, sharedGroup } from './groups'
import { askForRefund, findShopOrder, shopOrders } from './orders'
import { placeShopOrder } from './placing'

beforeEach(resetState)
afterEach(() => void vi.useRealTimers())
const [first, , guide] = visitors.value

function place(line: Partial<GoodsLine>, request: Partial<ShopOrderRequest>, visitor = first!) {
  const { id } = placeShopOrder(
    {
      listShopGoods: [{ goodsId: '84006', number: 1, hotelGroupCode: 'G', ...line }],
      hotelGroupId: 1,
      appid: '',
      channel: 'wechat',
      deliveryType: '2',
      scCouponNo: null,
      remark: '',
      contact: '13800001001',
      receiver: '林疏桐',
      original: 1,
      totalPrice: 0,
      ...request,
    },
    visitor,
  )
  return shopOrders(visitor).find(({ summary }) => summary.orderId === id)!
}

it('checks the price of an order, and returns what it had taken if it is cancelled', () => {
  const stock = goodsRecord('84006').stock
  expect(() => place({ number: 2 }, { totalPrice: 59 })).toThrow('订单金额已变化')
  const coupon = { scCouponNo: 'N701001C5109', totalPrice: 18 }
  const order = place({ number: 2 }, coupon)
  expect(goodsRecord('84006').stock).toBe(Number(stock) - 2)
  expect(() => place({ number: 2 }, coupon)).toThrow('优惠券不可使用')
  order.cancel()
  expect(goodsRecord('84006').stock).toBe(stock)
  place({ number: 2 }, coupon)
})

it('sells goods in a flash sale at its price, and no more than its limit', () => {
  const { flashGoods } = flashResponse('70011', '84006')
  const flash = { original: 11 as const, timesId: '70011', flashId: flashGoods!.id }
  place({ number: 3 }, { ...flash, totalPrice: 117 })
  expect(entriesOf('70011')[1]).toMatchObject({ number: 21, purchased: 79 })
  expect(() => place({ number: 4 }, { ...flash, totalPrice: 156 })).toThrow('限购')
})

it('counts only members who have paid when it fills a group, and gives out codes only then', () => {
  const group = { original: 15 as const, groupGoodsId: '9301', totalPrice: 49 }
  const lead = place({ groupNumber: 3 }, group)
  const { orderNo } = lead.summary
  const state = () => sharedGroup('9301', orderNo).shopGroupList![0]!.state
  const codesOf = ({ summary }: typeof lead) => findShopOrder(summary.orderNo!).record.codeList
  // This group has three members, so the price for five doesn't apply.
  const larger = { ...group, leaderOrderNo: 'SG2001', totalPrice: 45 }
  expect(() => place({ groupNumber: 5 }, larger, guide)).toThrow('该团为3人团')
  const joined = place({ groupNumber: 3 }, { ...group, leaderOrderNo: 'SG2001' }, guide)
  lead.pay()
  expect(state()).toBe('1')
  expect(codesOf(lead)).toHaveLength(0)
  expect(groupDetail('9301').shopGroupList!.some(({ leaderOrderNo }) => leaderOrderNo === 'SG2001')).toBe(true)
  joined.pay()
  expect(codesOf(joined)).toHaveLength(1)
  expect(groupDetail('9301').shopGroupList!.some(({ leaderOrderNo }) => leaderOrderNo === 'SG2001')).toBe(false)
  expect(() => place({ groupNumber: 3 }, { ...group, leaderOrderNo: 'SG2001' })).toThrow('该团已满')
  expect(findShopOrder(orderNo).record.orderStatus).toBe('3')
})

it('has orders in every state', () => {
  const states = shopOrders(first).map(({ summary }) => summary.orderStatus)
  expect(new Set(states)).toEqual(new Set(['0', '2', '3', '4', '5', '6', '7', '9']))
})

it.each([
  ['the first card', '620001001001', 0],
  ['the card that was chosen', '620001001002', 1],
])('takes the points of an order from %s, and returns them with the refund', (_, cardNo, index) => {
  const { member } = visitors.value[0]!
  const card = member!.cardListDto[index]!
  const before = card.pointBalance
  const points = () => {
    const sum = pointsOf(card).reduce((total, { point }) => total + point!, 0)
    expect([card.pointBalance, member!.pointBalance]).toEqual([sum, member!.cardListDto[0]!.pointBalance])
    return sum
  }
  const order = place({ goodsId: '84004' }, { cardNo, totalPrice: 168 }, visitors.value[0]!)
  expect(points()).toBe(before)
  order.pay()
  expect(points()).toBe(before - 50)
  vi.useFakeTimers()
  const stored = findShopOrder(order.summary.orderNo!)
  askForRefund(stored, { refundChoose: '不想买了', refundReason: '', refundPicture: '' })
  vi.runAllTimers()
  expect(points()).toBe(before)
  expect(stored.record.orderStatus).toBe('5')
})
