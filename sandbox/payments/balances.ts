import { refuse, state } from '../server'

/** What members have on the platform's balance, in fen, by the visitor's id. */
const balances = state<Record<string, number>>('balances', () => ({ '1001': 26_800, '1003': 500 }))

export const balanceOf = (visitorId: string): number => balances.value[visitorId] ?? 0

/** Adds to a balance, or takes from it, if it reaches. */
export function changeBalance(visitorId: string, by: number): void {
  const rest = balanceOf(visitorId) + by
  if (rest < 0) refuse('余额不足')
  balances.value[visitorId] = rest
}
