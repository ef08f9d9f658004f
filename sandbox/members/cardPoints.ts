import type { PointEntry } from '@/pages/myPKG/memberCard/api'
import { refuse, state } from '../server'
import { day, moment } from '../world'
import type { Member, MemberCard } from '../world/people'

/** The points on the vendor's member cards: each card holds the sum of its entries. */

/** Entries for points that were earned every few days. Their sum is what is on the card. */
function pastPoints({ pointBalance }: MemberCard): PointEntry[] {
  const entries: PointEntry[] = []
  for (let balance = pointBalance, index = 0; balance > 0; index++) {
    const point = Math.min(balance, 60 + ((index * 37) % 9) * 15)
    const daysAgo = 1 + index * 5
    entries.push({
      point,
      balance,
      pointGenDate: moment(-daysAgo, '18:20:00'),
      invalidDate: day(365 - daysAgo),
      orderNo: index % 3 === 2 ? null : `MX${day(-daysAgo).replaceAll('-', '')}${1000 + index}`,
    })
    balance -= point
  }
  return entries
}

/** By the card's id, newest first. */
const entries = state<Record<string, PointEntry[]>>('cardPoints', () => ({}))

export const pointsOf = (card: MemberCard): PointEntry[] => (entries.value[card.cardId] ??= pastPoints(card))

interface PointChange {
  /** Negative if the points are spent. */
  by: number
  /** By default the member's first card. */
  cardId?: string
  orderNo?: string
}

/** Adds points to a member's card, or takes them from it if there are enough. */
export function changePoints(member: Member | undefined, { by, orderNo, ...change }: PointChange): void {
  if (!by) return
  const { cardId = member?.cardId } = change
  const card = member?.cardListDto.find((one) => one.cardId === cardId) ?? refuse('会员卡不存在')
  const balance = card.pointBalance + by
  if (balance < 0) refuse('积分余额不足')
  pointsOf(card).unshift({
    point: by,
    balance,
    orderNo,
    pointGenDate: moment(),
    invalidDate: by > 0 ? day(365) : null,
  })
  card.pointBalance = balance
  // The member's record carries the fields of the first card.
  if (member!.cardId === cardId) member!.pointBalance = balance
}
