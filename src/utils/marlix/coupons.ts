import { useStore } from '@/store'
import { matches, recoverIfLost } from '../requests/lostAnswers'
import { listOf } from '../requests/oddAnswers'
import { config, mxGet, mxPost } from './client'

/** A coupon that the vendor offers its members. */
export interface CouponOffer {
  couponCode: string
  couponType: string
  promotionCode: string
  promotionNo: string
  shopCouponActivityId: string
  /** "T": this member may receive it now. */
  canReceived: 'T' | 'F'
  alreadyReceived?: number
}

/** Loads what the vendor offers members with this card level. The vendor sends no list if there is nothing. */
export async function fetchCouponOffers<T extends CouponOffer = CouponOffer>(): Promise<T[]> {
  const { memberId, cardLevel } = useStore().mxUserInfo
  const { hotelGroupCode, hotelCode } = config
  const query = { hotelGroupCode, hotelCode, memberId, cardLevel, couponCenterShow: 'T' }
  return listOf(await mxGet<T[] | null>('/api/shop/getCanReceivedListNew', query))
}

/** Claims a coupon, or whatever the offer holds. If the response is lost, checks whether the member has received it. */
export const receiveCoupon = (offer: CouponOffer): Promise<unknown> =>
  recoverIfLost(
    () => askFor(offer),
    () => hasReceived(offer),
  )

async function hasReceived(offer: CouponOffer): Promise<true | undefined> {
  const { couponCode, promotionNo, shopCouponActivityId, alreadyReceived } = offer
  const before = Number(alreadyReceived ?? 0)
  const now = (await fetchCouponOffers()).find((one) => matches(one, { couponCode, promotionNo, shopCouponActivityId }))
  if (now) return Number(now.alreadyReceived ?? 0) > before || undefined
  // The vendor may no longer offer a coupon that the member already has: then the offers don't say how many they have.
  const held = before ? null : await fetchHeldCoupons({ pageNum: 1, pageSize: 1000 })
  return listOf(held?.listCouponDetailWebDtos).some((one) => one.couponCode === couponCode) || undefined
}

function askFor(offer: CouponOffer): Promise<unknown> {
  const { cardId, cardLevel, cardNo, memberId, mobile } = useStore().mxUserInfo
  const { couponCode, couponType, promotionCode, promotionNo, shopCouponActivityId } = offer
  const { hotelCode, hotelGroupCode, hotelGroupId } = config
  return mxPost('/api/shop/receiveSCCouponNewTransfer', {
    cardId,
    cardLevel,
    cardNo,
    memberId,
    mobile,
    couponCode,
    couponType,
    promotionCode,
    promotionNo,
    shopCouponActivityId,
    hotelCode,
    hotelGroupCode,
    hotelGroupId,
  })
}

/** A coupon that a member holds. */
export interface HeldCoupon {
  couponCode: string
  couponNo: string
  validFromDate?: string | null
  validToDate?: string | null
  /** "T": about to expire. */
  ifNeedExpireRemind?: string | null
  /** HTML. */
  promotionRule?: string | null
  /** Where the coupon can be used: "ONLINE", at the front desk ("FRONT"), or anywhere. */
  suitScope?: string | null
  /** "I": usable. */
  sta?: string
}

export interface HeldCouponQuery {
  pageNum: number
  pageSize: number
  /** "F": not yet used, "Y": used, "G": expired. */
  condi: string
  /** "Y": only those that are about to expire. */
  queryExpiryCoupon: string
  sort: string
  /** The purchases that the coupons are for, such as "RM,WEBRM" for rooms. */
  suitCashierPoint: string
  couponName: string
  suitHotelCode?: string
  suitHotelName?: string
}

/** Loads a page of the member's coupons, by default of those that can be used. `null` if the visitor isn't a member. */
export async function fetchHeldCoupons<T extends HeldCoupon>(query: Partial<HeldCouponQuery>) {
  const { memberId, cardId, cardNo, memberToken } = useStore().mxUserInfo
  if (!memberId) return null
  const { hotelGroupCode, hotelGroupId, hotelCode } = config
  return mxGet<{ listCouponDetailWebDtos?: T[] | null; totalRows?: number | null } | null>(
    '/api/member/findCouponDetailListByMemberId.json',
    {
      memberId,
      cardId,
      cardNo,
      memberToken,
      hotelGroupCode,
      hotelGroupId,
      hotelCode,
      condi: 'F',
      queryExpiryCoupon: 'F',
      sort: 'beginDatetime,asc',
      couponType: '',
      suitCashierPoint: '',
      groupCode: '',
      couponName: '',
      ...query,
    },
  )
}

/** Whether a coupon can be used in the app, or at the front desk. */
export const isUsableAt = (place: 'ONLINE' | 'FRONT', { suitScope }: Pick<HeldCoupon, 'suitScope'>): boolean =>
  !suitScope || suitScope === place

/** Whether a coupon can be shown at the front desk now. */
export const isForDesk = (coupon: HeldCoupon): boolean => isUsableAt('FRONT', coupon) && coupon.sta === 'I'

/** Whether a coupon can be spent in the app's shops. */
export const isForShops = ({ couponType }: { couponType: string }, held: Pick<HeldCoupon, 'suitScope'>): boolean =>
  ['CP', 'DF', 'KXQQ'].includes(couponType) && isUsableAt('ONLINE', held)
