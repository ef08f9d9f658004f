import type { VendorCoupon } from '@/components/vendorCoupons'
import { settings } from '@/settings'
import { useStore } from '@/store'
import { $http } from '@/utils/http'
import { config, mxGet } from '@/utils/marlix'
import { fetchCouponOffers } from '@/utils/marlixCoupons'
import type { CouponOffer } from '@/utils/marlixCoupons'
import { listOf } from '@/utils/oddAnswers'
import type { RelationIds } from '../records'

/** The vendor's coupons that a scenic area shows: whether the visitor holds them already, and who may have them. */

/** A coupon that a member holds. */
export interface HeldCoupon {
  couponCode: string
  couponNo: string
  validFromDate?: string | null
  validToDate?: string | null
  /** "T": about to expire. */
  ifNeedExpireRemind?: string
  /** HTML. */
  promotionRule?: string | null
  /** Where it is used: "ONLINE", at the front desk ("FRONT"), or anywhere. */
  suitScope?: string | null
  /** "I": usable. */
  sta?: string
}

export interface LabelCoupon extends VendorCoupon {
  held?: HeldCoupon
  /** How to receive it, where this member can. */
  offer?: CouponOffer
}

async function fetchHeldCoupons(): Promise<HeldCoupon[]> {
  const { memberId, cardId, cardNo, memberToken } = useStore().mxUserInfo
  const answer = await mxGet<{ listCouponDetailWebDtos?: HeldCoupon[] | null } | null>(
    '/api/member/findCouponDetailListByMemberId.json',
    {
      ...{ memberId, cardId, cardNo, memberToken },
      ...{ condi: 'F', hotelGroupCode: config.hotelGroupCode, hotelCode: 0, pageNum: 1, pageSize: 1000 },
      ...{ sort: 'beginDatetime,asc', queryExpiryCoupon: 'F' },
      ...{ couponType: '', suitCashierPoint: '', groupCode: '', couponName: '' },
    },
  )
  return listOf(answer?.listCouponDetailWebDtos)
}

/** The coupons of a label, in the operator's order. */
export async function fetchLabelCoupons(ids: RelationIds): Promise<LabelCoupon[]> {
  const isMember = Boolean(useStore().mxUserInfo.memberToken)
  const held = isMember ? await fetchHeldCoupons() : []
  const offers = isMember ? listOf(await fetchCouponOffers()) : []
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

const isAnywhereOr = (place: string, scope?: string | null) => !scope || scope === place

/** It can be shown at the front desk now. */
export const isForDesk = ({ suitScope, sta }: HeldCoupon) => isAnywhereOr('FRONT', suitScope) && sta === 'I'

/** It is spent in the app's shops. */
export const isForShops = ({ couponType }: VendorCoupon, { suitScope }: HeldCoupon) =>
  ['CP', 'DF', 'KXQQ'].includes(couponType) && isAnywhereOr('ONLINE', suitScope)
