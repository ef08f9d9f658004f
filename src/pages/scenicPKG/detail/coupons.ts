import type { VendorCoupon } from '@/components/coupons/vendorCoupons'
import { settings } from '@/settings'
import { useStore } from '@/store'
import { fetchCouponOffers, fetchHeldCoupons } from '@/utils/marlix/coupons'
import type { CouponOffer, HeldCoupon } from '@/utils/marlix/coupons'
import { $http } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'
import type { RelationIds } from '../records'

/** The vendor's coupons on a scenic area's page: which of them the visitor has already, and which they can receive. */

export interface LabelCoupon extends VendorCoupon {
  held?: HeldCoupon
  /** Set if this member can receive the coupon now. */
  offer?: CouponOffer
}

/** Loads the coupons of a label, in the operator's order. */
export async function fetchLabelCoupons(ids: RelationIds): Promise<LabelCoupon[]> {
  const isMember = Boolean(useStore().mxUserInfo.memberToken)
  const response = isMember ? await fetchHeldCoupons({ pageNum: 1, pageSize: 1000 }) : null
  const held = listOf(response?.listCouponDetailWebDtos)
  const offers = isMember ? await fetchCouponOffers() : []
  const path = `${settings.TQV_API}/marlixCoupon/queryForList`
  return listOf(await $http.ask<VendorCoupon[]>(path, { ids })).map((coupon) => {
    const offer = offers.find(({ couponCode }) => couponCode === coupon.code)
    return {
      ...coupon,
      held: held.find(({ couponCode }) => couponCode === coupon.code),
      offer: offer?.canReceived === 'T' && Number(offer.alreadyReceived) !== 1 ? offer : undefined,
    }
  })
}
