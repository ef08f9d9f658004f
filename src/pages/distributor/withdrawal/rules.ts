import { cutAmount } from '../amounts'

/** Which sums can be withdrawn, and what has to be agreed to. */

export const AGREEMENT = '分销佣金提现规范协议'

/** Plain digits with at most two decimals, and more than nothing. */
const isAmount = (text: string) => /^(?:0|[1-9]\d*)(?:\.\d{1,2})?$/.test(text) && Number(text) > 0

/** An amount as it was typed, or the whole balance where it is more than that. */
export function limitAmount(typed: string, balance: string): string {
  const most = cutAmount(balance)
  return isAmount(typed) && Number(typed) > most ? `${most}` : typed
}

/** What the operator has set, as texts: the least that can be withdrawn, and what it must be a multiple of. */
export interface WithdrawalRules {
  withdrawalRule: string
  withdrawalRuleLimit: string
}

/** Why an amount can't be withdrawn, in words for the distributor. */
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
