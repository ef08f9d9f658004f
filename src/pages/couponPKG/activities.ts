import { settings } from '@/settings'
import { $http } from '@/utils/http'
import { listOf } from '@/utils/oddAnswers'

/** Coupons that are given out at a set time, to whoever is quick enough. Times as "YYYY-MM-DD HH:mm:ss". */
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

/** The operator's pictures for a group: on each kind of page one behind its top, and one as its heading. */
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
  /** 0 granted, 1 used, 2 expired, 3 being issued, 4 void by the rules, 5 and 6 void. */
  status: number
  couponName: string
  /** What an order must come to at least. */
  spent: number
  price: number
  useStartTime: string
  useEndTime: string
  /** Where it is spent: a link record, or one as JSON. */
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

/** What the visitor has grabbed in one group. */
export const fetchGrabbed = async (groupId: string) =>
  listOf(await $http.ask<GrabbedCoupon[]>(service('/user-coupon/queryForList'), { groupId }))
