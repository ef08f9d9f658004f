import type { Bill, PayWay } from './platformApi'

export const BALANCE = '20'

/** A balance that doesn't reach for the bill. */
export const isShort = ({ totalFee }: Bill, { payChannel, balance }: PayWay): boolean =>
  payChannel === BALANCE && Number(balance ?? 0) < totalFee

/** The way that is chosen before the visitor has chosen one; none where only they can. */
export function usualWay(bill: Bill): PayWay | undefined {
  const [first, second] = bill.payWays
  const usual = bill.payWays.find(({ defaulted }) => Number(defaulted) === 1)
  if (!usual || !isShort(bill, usual)) return usual
  return usual === first ? second : first
}
