import { createPinia, setActivePinia } from 'pinia'
import { describe, expect, it } from 'vitest'
import { vendor } from '../../../../../sandbox/server'
import { answerFetch } from '../../../../../sandbox/server/testing'
import { setUpPage } from '@/kit/testing'
import { layer } from '@/kit/ui'
import { destinationTime } from '@/utils/dates'
import type { GroupEntry, ShopOrder, ShopRefund } from '../records'
import { useCodesOf } from './codes'
import { refundEvents, refundText } from './refundEvents'
import { useShopOrder } from './useShopOrder'
import { actionNames, actionsOf, bannersOf, groupOrderStatus, inGroups, lackingText } from './status'

const order = (facts: Partial<ShopOrder>): ShopOrder => ({
  id: '1',
  orderNo: 'SC1',
  orderStatus: '3',
  original: '1',
  goodsType: 'entity',
  deliveryType: '1',
  createDatetime: '2026-05-01 10:00:00',
  payOvertime: 15,
  refund: 'T',
  actualPrice: 25.5,
  ...facts,
})
const entry = (state: string | number, groupEndTime = '2026-05-01 12:00:00') =>
  ({ isLeader: 'F', leaderOrderNo: 'SG1', orderStatus: '3', state, groupEndTime }) as GroupEntry
const at = (time: string) => destinationTime(`2026-05-01 ${time}`)
const said = (one: ShopOrder, entries: GroupEntry[] = [], time = '10:05:30') =>
  bannersOf(one, entries, at(time)).map(({ name, tip }) => (tip ? `${name}：${tip}` : name))

describe('the banners of an order', () => {
  const code = { code: '1', status: '2', codeStartTime: '2026-05-01 10:00:00', codeEndTime: '2026-06-01 10:00:00' }
  const coupon = { couponNo: '9', couponSta: 'I', couponStarttime: '2026-05-02 00:00:00', couponEndtime: '2026-05-09' }
  const line = { id: '1', goodsId: '2', goodsName: '', price: 1, counponList: [coupon] } as never
  const sent = { deliveryNo: 'SF1', deliveryCompanyName: '顺丰' }
  const close = '请在2026-05-01 ~ 2026-06-01之间使用'
  it.each<[string, Partial<ShopOrder>, string[]]>([
    ['time to pay', { orderStatus: '1' }, ['待支付：请在 09:30 内完成支付，超时将自动取消']],
    [
      'more than an hour to pay',
      { orderStatus: '1', payOvertime: 90 },
      ['待支付：请在 01:24:30 内完成支付，超时将自动取消'],
    ],
    ['no time left', { orderStatus: '1', payOvertime: 5 }, ['待支付']],
    ['waiting to be sent', {}, ['待发货：请耐心等待，快递不日将到', '待发货：请耐心等待']],
    ['sent', { orderStatus: '6', ...sent }, ['物流信息：顺丰 SF1']],
    ['delivered another way', { deliveryType: '3' }, ['待收货：请耐心等待']],
    ['to be collected', { deliveryType: '2', codeList: [{ ...code, status: '3' }, code] }, [`待使用：${close}`]],
    ['all codes used', { deliveryType: '2', codeList: [{ ...code, status: '3' }] }, ['待使用']],
    [
      'a blind box with a coupon',
      { original: 'blindBox', goodsType: 'coupon', deliveryType: '', listShopOrderItemVO: [line] },
      ['待使用：请在2026-05-02 ~ 2026-05-09之间使用'],
    ],
    [
      'coupons that arrived without a parcel',
      { orderStatus: '6', goodsType: 'coupon', deliveryType: '', listShopOrderItemVO: [line] },
      ['待使用：请在2026-05-02 ~ 2026-05-09之间使用'],
    ],
    ['unknown', { orderStatus: '8' }, []],
  ])('show the status: %s', (_, facts, expected) => expect(said(order(facts))).toEqual(expected))
})

describe('an order of a group', () => {
  it.each([
    ['1', '拼团失败，订单无法支付'],
    // The order was cancelled elsewhere.
    ['2', '订单状态已更新'],
  ])('doesn’t open the cashier if the group has failed: status %s shows "%s"', async (orderStatus, message) => {
    setActivePinia(createPinia())
    const answer = { shopOrder: order({ orderStatus }), shopGroupList: [entry('2')] }
    answerFetch(vendor.get<unknown>('/api/shop/orderDetail', () => answer))
    const { load, actions } = setUpPage(() => useShopOrder('1'))
    await load()
    await actions.pay()
    expect([layer.toast.value?.message, layer.dialogs.length]).toEqual([message, 0])
  })

  const group = order({ original: '15', deliveryType: '2' })
  it.each<[string, GroupEntry[], string, string | undefined, string | undefined]>([
    ['open', [entry('1')], '11:58:30', '1', '待分享'],
    ['open until now', [entry(1)], '12:00:00', '200', '拼团失败'],
    ['failed', [entry('2')], '11:00:00', '200', '拼团失败'],
    ['full', [entry(3)], '13:00:00', '3', '待使用'],
    ['without members', [], '11:00:00', undefined, undefined],
  ])('has the status of its group: %s', (_, entries, time, status, name) => {
    const found = groupOrderStatus(group, entries, at(time))
    expect([found?.groupStatus, found?.name]).toEqual([status, name])
  })

  it.each([
    [{ groupNumber: 5 }, 3, undefined, '2人'],
    [{ groupNumber: 5, groupExtra: '{"priceType":"2"}' }, 3, 7, '4人'],
    [{ groupType: '1', groupNumber: 5, groupExtra: '{"priceType":"1","list":[{"groupNumber":10}]}' }, 4, 7, '6份'],
    [{ groupNumber: 3, groupExtra: 'odd' }, 4, undefined, '0人'],
  ])('with %o, %i in it and a chosen size of %s, lacks %s', (goods, groupNumberTotal, groupNumber, text) => {
    const leader = { ...entry('1'), isLeader: 'T' as const, groupNumber }
    expect(lackingText({ ...group, groupNumberTotal }, { id: '1', ...goods }, [entry('1'), leader])).toBe(text)
  })
})

it.each<[Partial<ShopOrder>, boolean, string]>([
  [{ orderStatus: '1' }, false, '取消订单 支付'],
  [{}, false, '申请退款'],
  [{}, true, ''],
  [{ actualPrice: 0 }, false, ''],
  [{ refund: 'F' }, false, ''],
  [{ orderStatus: '6', deliveryType: '2' }, false, '申请退款'],
  [{ orderStatus: '6', deliveryType: '3' }, false, '申请退款 确认收货'],
  [{ original: 'blindBox', notifyFlag: 'N' }, false, '申请退款 开盒'],
  [{ original: 'blindBox', notifyFlag: 'Y' }, false, '申请退款'],
  [{ orderStatus: '7' }, false, '去评价'],
  [{ orderStatus: '9', refundList: [{ applyRefundDatetime: '' }] }, false, '退款记录'],
  [{ orderStatus: '8' }, false, ''],
])('offers for %o (its group is waiting: %s) the actions "%s"', (facts, isWaiting, names) =>
  expect(
    actionsOf(order(facts), isWaiting)
      .map((action) => actionNames[action])
      .join(' '),
  ).toBe(names),
)

it.each([
  ['12345678', '123 456 78'],
  ['123456', '123 456'],
  ['123', '123'],
])('splits the code %s into %s', (code, text) => expect(inGroups(code)).toBe(text))

it('counts how often a coupon can still be used', () => {
  const coupons = [
    { couponNo: '1', pmsDiscountType: 'CKQ', usedTimes: 2, setTimes: '5' },
    { couponNo: '2', discountType: 'FWQ', usedTimes: 0, setTimes: 1 },
  ]
  const line = { id: '1', goodsId: '2', goodsName: '', price: 1, counponList: coupons } as never
  const codes = useCodesOf(order({ goodsType: 'coupon', listShopOrderItemVO: [line] }))
  expect(codes.map(({ uses }) => uses)).toEqual([{ done: 2, most: 5 }, undefined])
})

it('treats the code of a tour as usable unless it is known to be used or void', () => {
  const dates = { codeStartTime: '2026-05-01', codeEndTime: '2026-05-09' }
  const codeList = ['2', undefined, '3', '5'].map((status, index) => ({ code: `${index}`, status, ...dates }) as never)
  expect(useCodesOf(order({ goodsType: 'tour', codeList })).map(({ state }) => state)).toEqual(['I', 'I', 'U', 'O'])
})

describe('refunds', () => {
  it.each([
    [10, 0, '¥10'],
    [0, 200, '200积分'],
    ['10', '200', '¥10+200积分'],
    [0, 0, '¥0'],
    [null, null, '¥0'],
  ])('of %s yuan and %s points are shown as %s', (refundPrice, refundCredit, text) =>
    expect(refundText({ refundPrice, refundCredit, applyRefundDatetime: '' })).toBe(text),
  )

  const told = (refund: Partial<ShopRefund>) =>
    refundEvents(order({ refundList: [{ applyRefundDatetime: '1', ...refund }] })).map(
      ({ by, time, lines }) => `${by} ${time} ${lines[0]}`,
    )
  const applied = (kind: string) => `buyer 1 买家发起了${kind}申请。`

  it('list their events, the newest first and the request last', () => {
    const returned = { agreeDeliveryTime: '2', deliveryTime: '3', deliveryCompanyName: '中通', deliveryNo: 'ZT1' }
    expect(
      told({ ...returned, confirmReceiveRefund: '1', refundPrice: 9, confirmReceiveTime: '4', refundDatetime: '5' }),
    ).toEqual([
      'merchant 5 商家同意退款，退款金额¥9',
      'merchant 4 商家确认收货。',
      'buyer 3 买家退货。物流公司：中通,物流单号：ZT1',
      'merchant 2 商家同意了本次退款申请。',
      applied('退货退款'),
    ])
    expect(told({ notRefundTime: '2', remark: '用户取消退款' })).toEqual(['buyer 2 用户取消退款', applied('退款')])
    expect(told({ notRefundTime: '2', remark: '已拆封' })[0]).toBe('merchant 2 商家拒绝退款：已拆封')
  })

  it('show the state of the goods only if it is known', () => {
    const linesOf = (confirmReceiveRefund: string) =>
      refundEvents(order({ refundList: [{ applyRefundDatetime: '1', confirmReceiveRefund }] }))[0]!.lines
    expect(linesOf('4')).toContain('货物状态：未收到货')
    expect(linesOf('2').join()).not.toContain('货物状态')
  })
})
