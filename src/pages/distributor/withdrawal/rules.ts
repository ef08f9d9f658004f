import { cutAmount } from '../amounts'

/** The sums that can be withdrawn, and the agreement that is required. */

export const AGREEMENT = '分销佣金提现规范协议'

/** Whether a text is an amount above 0: plain digits with at most two decimals. */
const isAmount = (text: string) => /^(?:0|[1-9]\d*)(?:\.\d{1,2})?$/.test(text) && Number(text) > 0

/** Returns the amount as it was typed, or the whole balance if the amount is higher. */
export function limitAmount(typed: string, balance: string): string {
  const most = cutAmount(balance)
  return isAmount(typed) && Number(typed) > most ? `${most}` : typed
}

/** The operator's settings, as strings: the minimum withdrawal, and what each amount must be a multiple of. */
export interface WithdrawalRules {
  withdrawalRule: string
  withdrawalRuleLimit: string
}

/** Returns why an amount can't be withdrawn, as a message for the distributor. */
export function findFault(
  amount: string,
  balance: string,
  { withdrawalRule, withdrawalRuleLimit }: WithdrawalRules,
): string | undefined {
  if (!isAmount(amount)) return '请输入正确的金额，最多两位小数'
  const sum = Number(amount)
  const least = Math.trunc(Number(withdrawalRule)) || 0
  if (sum < least) return `最少提现${least}元`
  const step = Number(withdrawalRuleLimit)
  if (step && Number.isInteger(step) && sum % step) return `请输入${step}倍数进行提款`
  return sum > Number(balance) ? '可提现余额不足' : undefined
}
