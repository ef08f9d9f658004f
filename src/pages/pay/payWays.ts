import { showToast } from '@/kit/ui'
import type { Bill, PayMethod } from './platformApi'

export const BALANCE = '20'

/** Whether this way is a balance that is too low for the bill. */
export const isShort = ({ totalFee }: Bill, { payChannel, balance }: PayMethod): boolean =>
  payChannel === BALANCE && Number(balance ?? 0) < totalFee

/** Returns the way to pay that is chosen at first. `undefined` if the visitor has to choose one. */
export function defaultMethod(bill: Bill): PayMethod | undefined {
  const [first, second] = bill.payWays
  const usual = bill.payWays.find(({ defaulted }) => Number(defaulted) === 1)
  if (!usual || !isShort(bill, usual)) return usual
  return usual === first ? second : first
}

/** Tells the visitor that the messaging platform can't collect a payment here. */
export const tellUnavailable = (hasOtherWay: boolean): void =>
  showToast(hasOtherWay ? '请在微信小程序中支付，或选择其他支付方式' : '请在微信小程序中支付')
