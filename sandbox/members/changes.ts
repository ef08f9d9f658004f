import type { MemberChange } from '@/pages/myPKG/memberRecord/api'
import { state, type Visitor } from '../server'
import { moment } from '../world'

/** The points and the experience of the platform's members are the sums of what they have earned and spent. */

type Kind = 'integral' | 'exp'

const change = (reason: string, daysAgo: number, amount: Pick<MemberChange, Kind>): MemberChange => ({
  reason,
  createTime: moment(-daysAgo, '08:12:40'),
  ...amount,
})

/** By the visitor's id, newest first. */
const changes = state<Record<string, MemberChange[]>>('memberChanges', () => ({
  1001: [
    ...Array.from({ length: 24 }, (_, index) => change('每日签到', index + 1, { integral: 5, exp: 10 })),
    change('兑换霁川明前茶', 30, { integral: -800 }),
    change('购买商品', 33, { integral: 1240, exp: 300 }),
    change('购买商品', 75, { integral: 250 }),
    change('注册会员', 300, { integral: 50, exp: 100 }),
  ],
  1006: [change('购买商品', 12, { integral: 5200, exp: 3600 })],
}))

const changesOf = ({ id }: Visitor) => (changes.value[id] ??= [])

export const recordsOf = (visitor: Visitor, kind: Kind): MemberChange[] =>
  changesOf(visitor).filter((one) => one[kind] !== undefined)

export const sumOf = (visitor: Visitor, kind: Kind): number =>
  recordsOf(visitor, kind).reduce((sum, one) => sum + one[kind]!, 0)

export function reward(visitor: Visitor, reason: string, amount: Pick<MemberChange, Kind>): void {
  changesOf(visitor).unshift({ reason, createTime: moment(), ...amount })
}
