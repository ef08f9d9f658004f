import { listOf, textOf } from '@/utils/requests/oddAnswers'
import type { GoodsCoupon, ShopOrder, ShopOrderCode } from '../records'
import { couponsOf, dateOf, isUsable } from './status'

/** A code that redeems a purchase: a coupon, or the code of a tour. The order's page shows both alike. */
export interface UseCode {
  code: string
  title: string
  start: string
  end: string
  /** "I" can be used, "U" was used; all others are void. */
  state: string
  /** The name of the coupon. */
  coupon?: string
  /** For codes that can be used several times: how often that was done, and how often it can be done at most. */
  uses?: { done: number; most: number }
  externalNo?: string
  /** HTML. */
  rule?: string
}

/** The vendor may also send these fields for tour codes. */
type Repeated = Pick<GoodsCoupon, 'discountType' | 'pmsDiscountType' | 'usedTimes' | 'setTimes'>

const usesOf = ({ discountType, pmsDiscountType, usedTimes, setTimes }: Partial<Repeated>) =>
  [discountType, pmsDiscountType].includes('CKQ')
    ? { done: Number(usedTimes ?? 0), most: Number(setTimes ?? 0) }
    : undefined

/** The state of a tour's code. Without a status the code counts as usable. */
function tourState(record: ShopOrderCode): string {
  if (!textOf(record.status) || isUsable(record)) return 'I'
  return `${record.status}` === '3' ? 'U' : 'O'
}

export function useCodesOf(order: ShopOrder): UseCode[] {
  if (order.goodsType === 'tour') {
    return listOf(order.codeList).map((record) => ({
      code: textOf(record.code),
      title: record.goodsName ?? '',
      state: tourState(record),
      start: dateOf(record.codeStartTime),
      end: dateOf(record.codeEndTime),
      uses: usesOf(record as Partial<Repeated>),
    }))
  }
  return couponsOf(order).map((record) => ({
    code: textOf(record.couponNo),
    title: record.couponName,
    coupon: record.couponName,
    state: record.couponSta,
    start: record.couponStarttime,
    end: record.couponEndtime,
    uses: usesOf(record),
    externalNo: (record.isExternal === 'T' && record.externalNo) || undefined,
    rule: record.promotionRule ?? undefined,
  }))
}

export const isUnused = ({ state }: UseCode): boolean => state === 'I'

/** The text on the button of a code. */
export const stateText = (state: string): string => ({ I: '扫码使用', U: '已使用' })[state] ?? '已失效'
