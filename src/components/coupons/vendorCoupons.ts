import { isAmount } from '@/utils/filters'

/** A vendor coupon as the operator's back end keeps it. Amounts in yuan. */
export interface VendorCoupon {
  code: string
  /** "FWQ": a service voucher, shown by its name; "RF": always a share of the price. */
  couponType: string
  couponTypeName?: string
  /**
   * "LJ": an amount off; "MJ": an amount off above a threshold; "LZ": a share of the price; "MZ": a share of the price
   * above a threshold.
   */
  discountType: string
  /** The amount, or the share such as 0.85. */
  discountNum: number | string
  discountPriceBegin?: number | string
  descript: string
  /** 1: valid for some days after it was received. */
  validDateType: number | string
  validDays?: number | string
  /** The number 1 if the visitor can receive it. */
  canReceiveCoupon?: number | string
}

/** Describes to the visitor what a coupon is worth. */
export function describeValue({ couponType, couponTypeName, ...coupon }: VendorCoupon) {
  if (couponType === 'FWQ') return { value: couponTypeName ?? '', unit: '' }
  const { discountType, discountNum, discountPriceBegin } = coupon
  if (!isAmount(discountNum)) return { value: '', unit: '' }
  const share = couponType === 'RF' || discountType === 'LZ' || discountType === 'MZ'
  const threshold = discountType === 'MJ' || discountType === 'MZ'
  return {
    value: share ? (Number(discountNum) * 1000) / 100 : discountNum,
    unit: share ? '折' : '元',
    condition: threshold && isAmount(discountPriceBegin) ? `满${discountPriceBegin}元可用` : undefined,
  }
}
