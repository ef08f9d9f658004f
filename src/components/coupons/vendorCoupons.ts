import { isAmount } from '@/utils/filters'
import { couponTypes, discountTypes, isRate } from '@/utils/marlix/codes'

/** A vendor coupon as the operator's back end keeps it. Amounts in yuan. */
export interface VendorCoupon {
  code: string
  /** See `couponTypes`. A service is shown by its name. */
  couponType: string
  couponTypeName?: string
  /** See `discountTypes`. */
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
  if (couponType === couponTypes.SERVICE) return { value: couponTypeName ?? '', unit: '' }
  const { discountType, discountNum, discountPriceBegin } = coupon
  if (!isAmount(discountNum)) return { value: '', unit: '' }
  const share = couponType === couponTypes.RATE || isRate(coupon)
  const threshold = discountType === discountTypes.AMOUNT_ABOVE || discountType === discountTypes.RATE_ABOVE
  return {
    value: share ? (Number(discountNum) * 1000) / 100 : discountNum,
    unit: share ? '折' : '元',
    condition: threshold && isAmount(discountPriceBegin) ? `满${discountPriceBegin}元可用` : undefined,
  }
}
