import { useStore } from '@/store'
import { config, mxGet, mxPost } from './marlix'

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

/** What the vendor offers the member at the level of their card. */
export function fetchCouponOffers<T extends CouponOffer = CouponOffer>(): Promise<T[]> {
  const { memberId, cardLevel } = useStore().mxUserInfo
  return mxGet('/api/shop/getCanReceivedListNew', {
    hotelGroupCode: config.hotelGroupCode,
    hotelCode: config.hotelCode,
    memberId,
    cardLevel,
    couponCenterShow: 'T',
  })
}

export function receiveCoupon(offer: CouponOffer): Promise<unknown> {
  const { cardId, cardLevel, cardNo, memberId, mobile } = useStore().mxUserInfo
  const { couponCode, couponType, promotionCode, promotionNo, shopCouponActivityId } = offer
  const { hotelCode, hotelGroupCode, hotelGroupId } = config
  return mxPost('/api/shop/receiveSCCouponNewTransfer', {
    ...{ cardId, cardLevel, cardNo, memberId, mobile },
    ...{ couponCode, couponType, promotionCode, promotionNo, shopCouponActivityId },
    ...{ hotelCode, hotelGroupCode, hotelGroupId },
  })
}
