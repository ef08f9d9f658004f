import { settings } from '@/settings'
import { $http } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'

/** Coupons that are given out at a set time, first come, first served. Times as "YYYY-MM-DD HH:mm:ss". */
export interface CouponActivity {
  id: string
  name: string
  logo?: string | null
  startTime: string
  endTime: string
}

export interface ActivityGroup {
  name: string
  /** 1: open. */
  groupStatus: number
  couponActivityEntityList?: CouponActivity[] | null
}

/** The operator's pictures for a group's pages: each kind of page has a background for its top, and a heading. */
export interface ActivityBanners {
  activityTopBanner?: string | null
  activityTitleBanner?: string | null
  sessionTopBanner?: string | null
  sessionTitleBanner?: string | null
  couponTopBanner?: string | null
  couponTitleBanner?: string | null
}

/** A coupon that the visitor has grabbed. Money in fen. */
export interface GrabbedCoupon {
  id?: string
  /** See `grabbedStates` in `grabbedCoupons.ts`. */
  status: number
  couponName: string
  /** The minimum total of the order. */
  spent: number
  price: number
  useStartTime: string
  useEndTime: string
  /** A link to where the coupon can be used: a `ContentLink`, or one as JSON. */
  source?: unknown
}

export interface Merchant {
  merchantName: string
  latitude: number | string
  longitude: number | string
  address?: string | null
}

export interface ActivityRule {
  rule?: string | null
  merchantList?: Merchant[] | null
}

const service = (path: string) => settings.COUPON_API + path

export const fetchGroup = (groupId: string) =>
  $http.load<ActivityGroup>(service('/couponActivity/queryGroupList'), { groupId })

export const fetchBanners = (id: string) =>
  $http.load<ActivityBanners>(service('/couponActivity/queryMasterInfo'), { id })

export const fetchRule = (id: string) => $http.load<ActivityRule>(service('/couponActivity/queryRuleById'), { id })

/** Loads the coupons that the visitor has grabbed in a group. */
export const fetchGrabbed = async (groupId: string) =>
  listOf(await $http.ask<GrabbedCoupon[]>(service('/user-coupon/queryForList'), { groupId }))
