import { round } from '@/utils/filters'
import type { Purchase } from '../purchase'
import type { Freight, ShopCoupon } from './request'

/** Calculates the price of an order. Money in yuan. */

/** Whether the goods can't be delivered to the address. */
export const isOutside = (freight?: Freight | null): boolean => Number(freight?.resultCode) === 1
export const isPaidOnDelivery = (freight?: Freight | null): boolean => Number(freight?.chargingType) === 3

export function amountsOf(
  { price, num, credit }: Pick<Purchase, 'price' | 'num' | 'credit'>,
  coupon?: Pick<ShopCoupon, 'discountPrice'>,
  freight?: Freight | null,
) {
  const goods = round(Number(price) * num, 2)
  const discount = Math.min(goods, Math.max(0, Number(coupon?.discountPrice) || 0))
  const fee = isOutside(freight) || isPaidOnDelivery(freight) ? 0 : Number(freight?.deliveryPrice) || 0
  return { goods, discount, total: round(goods - discount + fee, 2), points: (Number(credit) || 0) * num }
}

/** Describes the delivery fee to the visitor. */
export function freightText(freight: Freight): string {
  const { deliveryPrice, freeDeliveryPrice } = freight
  if (isOutside(freight)) return '该地区不在配送范围内'
  const price = isPaidOnDelivery(freight) ? '到付' : Number(deliveryPrice) ? `￥${deliveryPrice}` : '免运费'
  return freeDeliveryPrice ? `${price}(满￥${freeDeliveryPrice}包邮)` : price
}
