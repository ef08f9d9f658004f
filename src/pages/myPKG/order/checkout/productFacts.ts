import { hotelType, roomType } from '@/components/shop/orderDictionary'
import type { Product } from '@/components/shop/products'
import { addDays, destinationDate } from '@/utils/dates'
import { textOf } from '@/utils/requests/oddAnswers'

/** Texts about a product for the checkout. */

/** The period in which a voucher or a study tour can be used. */
export function validity(product: Product, useDate: string): string {
  const { validityType, validityBeginTime, validityEndTime, validityDays } = product
  const days =
    Number(validityType) === 0
      ? [validityBeginTime, validityEndTime].map((time) => textOf(time).slice(0, 10))
      : Number(validityType) === 1
        ? [useDate, addDays(useDate, (Number(validityDays) || 1) - 1)]
        : [useDate]
  return days.filter(Boolean).join('至')
}

/** The last day for a refund. `''` if refunds aren't possible. */
export const refundDeadline = ({ returnSet, returnDays }: Product): string =>
  Number(returnSet) ? addDays(destinationDate(), Math.max(0, (Number(returnDays) || 0) - 1)) : ''

/** "标准间 | 空调 | 含早餐". */
export function roomSpecs({ roomInfo }: Product): string {
  if (!roomInfo) return ''
  const facilities = hotelType.filter(({ key }) => Number(roomInfo[key])).map(({ value }) => value)
  return [roomType[roomInfo.houseType ?? ''], ...facilities].filter(Boolean).join(' | ')
}

/** How goods are sent, and who pays for it. */
export const shippingName = (freeShipping: number | null | undefined): string =>
  ['包邮', '普通快递到付', '顺丰快递到付'][freeShipping ?? -1] ?? '到店自提'
