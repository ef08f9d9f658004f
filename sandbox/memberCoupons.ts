import type { CouponDetail, MemberCoupon } from '@/pages/myPKG/memberCard/coupons'
import { couponTypes, isRate } from '@/utils/marlix/codes'
import type { HeldCouponQuery } from '@/utils/marlix/coupons'
import { everyVendorCoupon, shopCouponCodes } from './marlixCoupons'
import { everyRoomCoupon } from './rooms/coupons'
import { refuse, vendor, VendorResponse, visitors } from './server'
import { everyTicketCoupon } from './tickets/coupons'
import { hotels, moment } from './world'

/** All coupons that a member holds: for tickets, rooms, the vendor's shop, restaurants. */

const couponsOf = (memberId: string): (MemberCoupon & { introduction?: string })[] => [
  ...everyVendorCoupon(memberId),
  ...everyTicketCoupon(memberId).map(({ beginDatetime, endDatetime, discountType, discountNum, ...coupon }) => ({
    ...coupon,
    validFromDate: beginDatetime,
    validToDate: endDatetime,
    presentValue: discountNum,
    couponType: isRate({ discountType }) ? couponTypes.RATE : 'DF',
    ifNeedExpireRemind: 'F',
    suitCashierPoint: 'WEBTICKET',
    suitScope: 'ONLINE',
  })),
  ...everyRoomCoupon(memberId).map((coupon) => ({
    ...coupon,
    couponCode: coupon.couponCode ?? '',
    suitCashierPoint: 'WEBRM',
    suitScope: 'ONLINE',
  })),
]

const stateOf = ({ sta, validToDate }: MemberCoupon) => (sta !== 'I' ? 'Y' : (validToDate ?? '') < moment() ? 'G' : 'F')

/** How many coupons a member can still use. */
export const countCoupons = (memberId: string): number =>
  couponsOf(memberId).filter((coupon) => stateOf(coupon) === 'F').length

export default [
  vendor.get<
    { listCouponDetailWebDtos: MemberCoupon[]; totalRows: number },
    Partial<HeldCouponQuery> & { memberId: string }
  >('/api/member/findCouponDetailListByMemberId.json', ({ params }) => {
    const {
      condi = 'F',
      queryExpiryCoupon,
      suitCashierPoint,
      couponName,
      sort = '',
      pageNum = 1,
      pageSize = 10,
    } = params
    if (!params.memberId) refuse('会员不存在')
    const dateOf = (coupon: MemberCoupon) => (sort.startsWith('end') ? coupon.validToDate : coupon.validFromDate) ?? ''
    const found = couponsOf(params.memberId)
      .filter((coupon) => stateOf(coupon) === condi)
      .filter((coupon) => queryExpiryCoupon !== 'Y' || coupon.ifNeedExpireRemind === 'T')
      .filter((coupon) => !suitCashierPoint || suitCashierPoint.split(',').includes(coupon.suitCashierPoint ?? ''))
      .filter((coupon) => !couponName || coupon.couponName?.includes(couponName))
      // Every second hotel accepts the coupons for rooms.
      .filter(
        ({ suitCashierPoint: point }) =>
          !params.suitHotelCode || point !== 'WEBRM' || /[02468]$/.test(params.suitHotelCode),
      )
      .sort((a, b) => dateOf(a).localeCompare(dateOf(b)))
    const first = (pageNum - 1) * pageSize
    return { listCouponDetailWebDtos: found.slice(first, first + pageSize), totalRows: found.length }
  }),
  vendor.get<{ couponOwnerDetailDto: CouponDetail; couponCodeDto: CouponDetail }, { couponNo: string }>(
    '/api/member/findCouponDetailByCoupon.json',
    ({ params: { couponNo } }) => {
      const all = visitors.value.flatMap(({ member }) => (member ? couponsOf(member.memberId) : []))
      const coupon = all.find((one) => one.couponNo === couponNo) ?? refuse('优惠券不存在')
      const { couponCode, suitCashierPoint, introduction } = coupon
      return {
        couponOwnerDetailDto: { no: couponNo, beginDatetime: coupon.validFromDate, endDatetime: coupon.validToDate },
        couponCodeDto: { code: couponCode, couponCode, suitCashierPoint, introduction, descript: coupon.couponName },
      }
    },
  ),
  vendor.get<{ couponCode: string }[]>('/api/shop/getAvaliableCouponCodes.json', shopCouponCodes),
  vendor.get(
    '/hotelapi/hotel/getHotelMap',
    () =>
      new VendorResponse({
        result: 1,
        retVal: Object.fromEntries([['0', '集团'], ...hotels.map(({ code, name }) => [code, name])]),
      }),
  ),
]
