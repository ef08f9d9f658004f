import type { Visitor } from '../server'
import { reductionOf } from './coupons'
import { amountOf, type Purchase } from './products'

export interface Priced<P extends Purchase> {
  purchase: P
  /** In fen, before the discount. */
  amount: number
  /** The line's share of the discount. */
  share: number
}

/** The prices of an order's lines. Each line gets a share of the coupon's discount, in proportion to its price. */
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
    // The rounding difference goes to the lines that follow.
    const share = left ? Math.round((rest * amount) / left) : 0
    rest -= share
    left -= amount
    return { purchase, amount, share }
  })
}
