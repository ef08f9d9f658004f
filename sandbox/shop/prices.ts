import type { Visitor } from '../server'
import { reductionOf } from './coupons'
import { amountOf, type Purchase } from './products'

export interface Priced<P extends Purchase> {
  purchase: P
  /** In fen, before the discount. */
  amount: number
  /** Its part of the discount. */
  share: number
}

/** What an order costs line by line: a coupon takes something off each, by what it costs. */
export function priced<P extends Purchase>(
  visitor: Visitor,
  purchases: readonly P[],
  couponId?: string | null,
): Priced<P>[] {
  const amounts = purchases.map(amountOf)
  const total = amounts.reduce((sum, amount) => sum + amount, 0)
  let rest = couponId ? Math.min(total, reductionOf(visitor, couponId, purchases)) : 0
  let left = total
  return purchases.map((purchase, index) => {
    const amount = amounts[index]!
    // What rounding leaves over goes to the lines that follow.
    const share = left ? Math.round((rest * amount) / left) : 0
    rest -= share
    left -= amount
    return { purchase, amount, share }
  })
}
