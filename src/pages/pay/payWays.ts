import type { Bill, PayWay } from './platformApi'

export const BALANCE = '20'

/** Whether this way is a balance that is too low for the bill. */
export const isShort = ({ totalFee }: Bill, { payChannel, balance }: PayWay): boolean =>
  payChannel === BALANCE && Number(balance ?? 0) < totalFee

/** Returns the way to pay that is chosen at first. `undefined` if the visitor has to choose one. */
export function usualWay(bill: Bill): PayWay | undefined {
  const [first, second] = bill.payWays
  const usual = bill.payWays.find(({ defaulted }) => Number(defaulted) === 1)
  if (!usual || !isShort(bill, usual)) return usual
  return usual === first ? second : first
}
