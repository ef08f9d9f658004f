import type { BalanceChange } from '@/pages/myPKG/recharge/api'
import { refuse, state } from '../server'
import { moment } from '../world'

/** The members' balances on the platform. Each is the sum of its entries, in fen. */

/** The reasons why a balance has changed. */
export const [SPENT, RECHARGED, POINTS, OPERATOR, REFUNDED] = [1, 2, 3, 4, 5] as const

const change = (changeType: number, balance: number, daysAgo: number): BalanceChange => ({
  changeType,
  balance,
  createTime: moment(-daysAgo, '10:24:08'),
})

/** By the visitor's id, newest first. */
const changes = state<Record<string, BalanceChange[]>>('balanceChanges', () => ({
  // A year of coffees at the visitor centre, over more than one page.
  1001: [
    change(REFUNDED, 1250, 2),
    change(SPENT, -1250, 3),
    ...Array.from({ length: 19 }, (_, index) => change(SPENT, -1800, 12 + index * 17)),
    change(OPERATOR, 0, 340),
    change(POINTS, 1000, 350),
    change(RECHARGED, 60_000, 364),
  ],
  1003: [change(POINTS, 500, 40)],
  1008: [change(RECHARGED, 5000, 90)],
}))

export const changesOf = (visitorId: string): BalanceChange[] => (changes.value[visitorId] ??= [])

export const balanceOf = (visitorId: string): number =>
  changesOf(visitorId).reduce((sum, { balance }) => sum + balance, 0)

/** Adds to a balance, or takes from it if there is enough. */
export function changeBalance(visitorId: string, by: number, changeType: number = by < 0 ? SPENT : REFUNDED): void {
  if (balanceOf(visitorId) + by < 0) refuse('余额不足')
  changesOf(visitorId).unshift({ changeType, balance: by, createTime: moment() })
}
