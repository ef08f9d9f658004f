import { couponStates, describeCoupon, fetchOwnCoupons } from '@/components/coupons/platformCoupons'
import type { PlatformCoupon } from '@/components/coupons/platformCoupons'
import { open } from '@/kit/nav'
import { settings } from '@/settings'
import { followLink } from '@/utils/links/routeDrop'
import { $http } from '@/utils/requests/http'
import type { Page } from '@/utils/requests/http'
import { listOf, textOf } from '@/utils/requests/oddAnswers'
import type { GrabbedCoupon } from '../activities'
import { grabbedStates, hasStarted, noteOf, placeToUse, stateOf } from '../grabbedCoupons'

/** The three kinds of coupons that the wallet shows. The back end has a separate list for each. */

export const subTabs = [
  { title: '待使用', statusList: [0, 3], effect: true, status: 1 },
  { title: '已失效', statusList: [0, 2, 3, 4, 5, 6], effect: false, status: 3 },
  { title: '已使用', statusList: [1], effect: null, status: 2 },
] as const
export type SubTab = (typeof subTabs)[number]

/** A coupon of any kind, as the wallet shows it. Money in fen. */
export interface WalletCard {
  name: string
  spent?: number | string | null
  price?: number | string | null
  /** The coupon pays the whole price of the goods. */
  free?: boolean
  note: string
  stamp?: 'shiyong' | 'guoqi' | 'zuofei'
  button?: '去使用' | '未开始' | '已抢到'
  use?: () => unknown
}

interface Question {
  pageNo: number
  pageSize: number
}
interface Kind<T> {
  fetch: (page: Question, tab: SubTab) => Promise<T[] | Page<T> | null | undefined>
  card: (coupon: T, tab: SubTab) => WalletCard
}

const { GRANTED, USED, EXPIRED, PENDING } = grabbedStates
const grabbed: Kind<GrabbedCoupon> = {
  fetch: (page, { effect, statusList }) =>
    $http.load<Page<GrabbedCoupon>>(`${settings.COUPON_API}/user-coupon/queryForPage`, { ...page, effect, statusList }),
  card(coupon, { effect }) {
    const { couponName: name, spent, price, useStartTime } = coupon
    const status = stateOf(coupon)
    const card = { name, spent, price, note: noteOf(coupon) }
    if (status === PENDING) return { ...card, button: '已抢到' }
    if (status === GRANTED && effect === false) return { ...card, stamp: 'guoqi' }
    if (status === GRANTED && !hasStarted(coupon))
      return { ...card, note: `${textOf(useStartTime)}后可使用`, button: '未开始' }
    if (status === GRANTED) return { ...card, button: '去使用', use: () => followLink(placeToUse(coupon)) }
    return { ...card, stamp: status === USED ? 'shiyong' : status === EXPIRED ? 'guoqi' : 'zuofei' }
  },
}

function ownCard(coupon: PlatformCoupon, { status }: SubTab): WalletCard {
  const { name, purchaseAbove, preferenceNum, useEndTime } = coupon
  const card = {
    name,
    spent: purchaseAbove,
    price: preferenceNum,
    free: describeCoupon(coupon).free,
    note: `有效期至${textOf(useEndTime).slice(0, 16)}`,
  }
  if (`${status}` === couponStates.RECEIVED) return { ...card, button: '去使用' }
  return { ...card, stamp: `${status}` === couponStates.USED ? 'shiyong' : 'zuofei' }
}

const platform: Kind<PlatformCoupon> = {
  fetch: (page, { status }) => fetchOwnCoupons({ ...page, myFrontStatus: status }, status),
  card: (coupon, tab) => ({
    ...ownCard(coupon, tab),
    use: () => open('/pages/couponPKG/couponPackage/coupon-goods', { id: coupon.couponActivityId }),
  }),
}

const full: Kind<PlatformCoupon> = {
  fetch: async (page, { status: frontStatus }) =>
    listOf(
      await $http.ask<PlatformCoupon[]>(`${settings.TQV_API}/product/app-full-coupon-user/queryForList`, {
        ...page,
        frontStatus,
      }),
    ),
  card: (coupon, tab) => ({ ...ownCard(coupon, tab), use: () => open('/pages/shop/main') }),
}

/** Indexed by the `tabIndex` of the page's URL. */
export const kinds = [grabbed, platform, full] as unknown as readonly Kind<object>[]

/**
 * Turns a response without a total into a page with one. There is a next page as long as this one is full and contains
 * something that isn't shown yet. If there is more than a page, the back end has sent the whole list.
 */
export function untilNothingNew<T>(shown: readonly T[], response: readonly T[], pageSize: number): Page<T> {
  const known = new Set(shown.map((one) => JSON.stringify(one)))
  const records = response.filter((one) => !known.has(JSON.stringify(one)))
  const more = records.length > 0 && response.length === pageSize
  return { records, total: shown.length + records.length + Number(more) }
}
