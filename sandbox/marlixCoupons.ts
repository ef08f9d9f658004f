import type { VendorCoupon } from '@/components/coupons/vendorCoupons'
import type { MemberCouponOffer } from '@/pages/myPKG/availableCoupon/offer'
import type { MemberCoupon } from '@/pages/myPKG/memberCard/coupons'
import type { ShopCoupon } from '@/pages/shopPKG/marlix/checkout/request'
import { couponTypes, discountTypes, isRate } from '@/utils/marlix/codes'
import type { HeldCoupon } from '@/utils/marlix/coupons'
import { byIds } from './marlixContent'
import { features, refuse, state, vendor } from './server'
import { moment } from './world'

/** The vendor's coupons: their kinds, the members who hold them, and what members can receive. */

interface Coupon extends VendorCoupon {
  id: string
  suitScope: string
  /** HTML. */
  promotionRule: string
  /** How it is offered, and how many each member may have. */
  offered: Partial<MemberCouponOffer>
  limit: number
  /** The goods of the vendor's shop that it can be used for. */
  forGoods?: 'all' | string[]
  /** The vendor's code for other things that it can be used for. */
  suitCashierPoint?: string
}

const coupon = (code: string, facts: Partial<Coupon>): Coupon => ({
  id: code.slice(1),
  code,
  couponType: 'YH',
  discountType: discountTypes.AMOUNT,
  discountNum: 0,
  descript: '',
  validDateType: '1',
  validDays: 30,
  canReceiveCoupon: 1,
  suitScope: '',
  promotionRule: '',
  offered: {},
  limit: 1,
  ...facts,
})

const coupons = [
  coupon('C5101', {
    discountType: discountTypes.AMOUNT_ABOVE,
    discountNum: 20,
    discountPriceBegin: 100,
    descript: '夜游船票满减券',
    promotionRule: '<p>1. 每人限领一张，满100元可用。</p><p>2. 不与其他优惠同享，退票不退券。</p>',
  }),
  coupon('C5102', {
    discountType: discountTypes.RATE,
    discountNum: 0.85,
    descript: '江景酒店八五折，周末可用',
    validDays: 60,
  }),
  coupon('C5103', {
    couponType: couponTypes.SERVICE,
    couponTypeName: '下午茶',
    descript: '住店客人双人下午茶券',
    canReceiveCoupon: 0,
    suitScope: 'FRONT',
    promotionRule: '<p>入住期间每天14:00至17:00，在大堂吧向店员出示。</p>',
  }),
  coupon('C5104', { couponType: couponTypes.RATE, discountNum: 0.9, descript: '客房九折券', suitScope: 'ONLINE' }),
  coupon('C5105', {
    discountType: discountTypes.RATE_ABOVE,
    discountNum: 0.88,
    discountPriceBegin: 200,
    descript: '古城小馆满200元八八折',
    offered: { vrDateType: 'byDate', vrDateEnd: moment(45, '23:59:59') },
  }),
  coupon('C5106', {
    discountNum: 50,
    descript: '亲子出游礼包',
    offered: { couponType: 'pack', couponDescribe: '门票立减券、研学体验券各一张', name: '会员日' },
    limit: 2,
  }),
  coupon('C5107', { couponType: 'DF', discountNum: 20, descript: '商城立减券', canReceiveCoupon: 0, forGoods: 'all' }),
  coupon('C5108', {
    couponType: couponTypes.RATE,
    discountType: discountTypes.RATE_ABOVE,
    discountNum: 0.85,
    discountPriceBegin: 300,
    descript: '商城满300元八五折券',
    canReceiveCoupon: 0,
    forGoods: 'all',
  }),
  coupon('C5110', {
    couponType: 'CP',
    discountNum: 30,
    descript: '古城小馆代金券',
    canReceiveCoupon: 0,
    suitScope: 'FRONT',
    suitCashierPoint: 'FB',
    promotionRule: '<p>堂食可用，每桌限用一张，酒水除外。</p>',
  }),
  coupon('C5111', {
    couponType: 'KXQQ',
    discountNum: 120,
    descript: '两天一夜套餐券',
    canReceiveCoupon: 0,
    suitCashierPoint: 'WEBPACK',
  }),
  coupon('C5112', { couponType: 'PP', discountNum: 15, descript: '停车抵扣券', canReceiveCoupon: 0 }),
  coupon('C5113', { couponType: 'CP', discountNum: 5, descript: '观光车抵扣券', canReceiveCoupon: 0 }),
  coupon('C5114', { couponType: 'CP', discountNum: 25, descript: '中秋游园券', canReceiveCoupon: 0 }),
  coupon('C5115', { couponType: 'CP', discountNum: 10, descript: '夜游观光车券', canReceiveCoupon: 0 }),
  coupon('C5116', {
    couponType: 'DF',
    discountNum: 30,
    descript: '大礼包商城券',
    canReceiveCoupon: 0,
    forGoods: 'all',
  }),
  // Worth more than the goods that it is for.
  coupon('C5109', {
    couponType: 'DF',
    discountNum: 100,
    descript: '听竹轩店庆礼券',
    canReceiveCoupon: 0,
    forGoods: ['84006'],
  }),
]

interface Holding extends HeldCoupon {
  memberId: string
}

const hold = (memberId: string, code: string, days: number): Holding => {
  const { suitScope, promotionRule } = coupons.find((one) => one.code === code) ?? refuse('优惠券不存在')
  return {
    memberId,
    couponCode: code,
    couponNo: `N${memberId}${code}`,
    validFromDate: moment(Math.min(0, days - 30), '00:00:00'),
    validToDate: moment(days, '23:59:59'),
    ifNeedExpireRemind: days >= 0 && days < 4 ? 'T' : 'F',
    promotionRule,
    suitScope,
    sta: 'I',
  }
}

const holdings = state<Holding[]>('heldMarlixCoupons', () => [
  ...[hold('701001', 'C5103', 3), hold('701001', 'C5104', 45)],
  ...[hold('701001', 'C5109', 2), hold('701001', 'C5107', 30), hold('701001', 'C5108', 60)],
  ...[hold('701001', 'C5110', 20), hold('701001', 'C5111', 90), hold('701001', 'C5112', 10)],
  ...[{ ...hold('701001', 'C5113', 12), sta: 'U' }, hold('701001', 'C5114', -4)],
])
const countHeld = (memberId: string | undefined, code: string) =>
  holdings.value.filter((one) => one.memberId === memberId && one.couponCode === code).length

/** Gives a member a coupon as a prize. They may have several of a kind. */
export function giveCoupon(memberId: string, code: string): void {
  const coupon = hold(memberId, code, 30)
  holdings.value.push({ ...coupon, couponNo: `${coupon.couponNo}-${countHeld(memberId, code)}` })
}

/** All coupons that a member was given here, as records for the member's own list. */
export const everyVendorCoupon = (memberId: string): (MemberCoupon & { introduction: string })[] =>
  holdings.value
    .filter((one) => one.memberId === memberId)
    .map((held) => {
      const { forGoods, ...kind } = coupons.find(({ code }) => code === held.couponCode)!
      const isShare = isRate(kind)
      return {
        ...held,
        couponName: kind.descript,
        couponTypeName: kind.couponTypeName,
        presentValue: kind.discountNum,
        couponType: isShare ? couponTypes.RATE : kind.couponType,
        suitCashierPoint: forGoods ? 'SC' : kind.suitCashierPoint,
        introduction: kind.promotionRule,
      }
    })

/** The coupons that the vendor's shop takes for all its goods. */
export const shopCouponCodes = () =>
  coupons.filter(({ forGoods }) => forGoods === 'all').map(({ code }) => ({ couponCode: code }))

/** The coupons that a member can use for goods of the vendor's shop, with their discounts. */
export const shopCoupons = (memberId: string | undefined, goodsId: string, amount: number): ShopCoupon[] =>
  holdings.value
    .filter((one) => one.memberId === memberId && one.sta === 'I')
    .flatMap(({ couponCode, couponNo, validFromDate, validToDate, ifNeedExpireRemind }) => {
      const { forGoods, discountNum, ...kind } = coupons.find(({ code }) => code === couponCode)!
      const suits = forGoods === 'all' || forGoods?.includes(goodsId)
      if (!suits || amount < Number(kind.discountPriceBegin ?? 0)) return []
      const isShare = isRate(kind)
      return {
        couponNo,
        couponName: kind.descript,
        couponType: kind.couponType,
        discountType: kind.discountType,
        presentValue: discountNum,
        discountPrice: isShare ? Math.round(amount * (1 - Number(discountNum)) * 100) / 100 : discountNum,
        validFromDate: validFromDate!,
        validToDate: validToDate!,
        ifNeedExpireRemind: ifNeedExpireRemind === 'T' ? 'T' : 'F',
      }
    })

/** "U": used for an order, "I": given back. */
export function markShopCoupon(couponNo: string | null | undefined, sta: 'U' | 'I'): void {
  for (const one of holdings.value) if (one.couponNo === couponNo) one.sta = sta
}

export default [
  features.post<VendorCoupon[], { ids: string[] }>('/marlixCoupon/queryForList', ({ params }) =>
    byIds(params.ids, (id) => coupons.find((one) => one.id === id)),
  ),
  vendor.get<MemberCouponOffer[], { memberId?: string }>('/api/shop/getCanReceivedListNew', ({ params }) =>
    coupons
      .filter(({ canReceiveCoupon }) => canReceiveCoupon)
      .map(({ code, couponType, descript, validDays, offered, limit }): MemberCouponOffer => {
        const alreadyReceived = countHeld(params.memberId, code)
        return {
          couponCode: code,
          couponType,
          promotionCode: `P${code}`,
          promotionNo: '1',
          shopCouponActivityId: '1',
          couponName: descript,
          couponDescribe: '霁川文旅旗下门店通用',
          name: '会员专享',
          startTime: moment(-10, '10:00:00'),
          endTime: moment(30, '23:59:59'),
          vrDateType: 'byDays',
          vrValidDays: validDays,
          limitNumber: limit,
          alreadyReceived,
          canReceived: alreadyReceived < limit ? 'T' : 'F',
          ...offered,
        }
      }),
  ),
  vendor.post<null, { couponCode: string; memberId?: string }>(
    '/api/shop/receiveSCCouponNewTransfer',
    ({ params: { memberId, couponCode } }) => {
      if (!memberId) return refuse('请先登录')
      const { limit } = coupons.find(({ code }) => code === couponCode) ?? refuse('优惠券不存在')
      if (countHeld(memberId, couponCode) >= limit) refuse('您已领取过该优惠券')
      holdings.value.push(hold(memberId, couponCode, 30))
      return null
    },
  ),
]
