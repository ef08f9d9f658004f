import { expect, it } from 'vitest'
import { offersOf, shopFor, worthOf } from './coupons'
import type { MemberCoupon } from './coupons'

const coupon = (facts: Partial<MemberCoupon>) =>
  ({ couponCode: 'A', couponNo: '1', sta: 'I', ...facts }) as MemberCoupon

it.each([
  [
    { couponType: 'RF', presentValue: 0.7 },
    { value: 7, unit: '折' },
  ],
  [
    { couponType: 'RF', presentValue: '0.57' },
    { value: 5.7, unit: '折' },
  ],
  [
    { couponType: 'CP', presentValue: 50 },
    { value: 50, unit: '元' },
  ],
  [{ couponType: 'FWQ', couponTypeName: '下午茶', presentValue: 1 }, { value: '下午茶' }],
])('describes the value of a coupon with %j as %j', (facts, worth) => {
  expect(worthOf(coupon(facts))).toEqual(worth)
})

it.each([
  ['RF', 'WEBTICKET', '', 'I', 1, 1],
  ['RF', 'SC', '', 'I', 0, 1],
  ['CP', 'SC', 'ONLINE', 'I', 1, 0],
  ['CP', 'FB', 'FRONT', 'I', 0, 1],
  ['PP', 'WEBTICKET', null, 'I', 0, 1],
  ['DF', 'WEBRM', '', 'R', 1, 0],
])(
  'offers for a %s coupon for %s, used at "%s", in state %s: the way to a shop (%i) and the code (%i)',
  (couponType, suitCashierPoint, suitScope, sta, showUse, showCode) => {
    expect(offersOf(coupon({ couponType, suitCashierPoint, suitScope, sta }))).toEqual({ showUse, showCode })
  },
)

it('returns the shop for coupons for tickets, rooms and goods, and undefined for others', () => {
  const held = { code: 'TK20', no: 'N1', couponCode: 'C9', beginDatetime: '2026-12-24 00:00:00', suitHotelCode: 'VH1' }
  const ways = ['WEBTICKET', 'WEBRM', 'SC', 'WEBPACK'].map((suitCashierPoint) => shopFor({ ...held, suitCashierPoint }))
  expect(ways.map((way) => way?.query)).toEqual([
    { couponCode: 'TK20', couponNo: 'N1', couponValidFromDate: '2026-12-24' },
    { couponCode: 'TK20', couponNo: 'N1' },
    { couponCode: 'C9', couponNo: 'N1', suitHotelCode: 'VH1' },
    undefined,
  ])
})
