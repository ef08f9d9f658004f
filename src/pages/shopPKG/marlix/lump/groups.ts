import { destinationTime } from '@/utils/dates'
import { groupStates, shopOrderStates } from '@/utils/marlix/codes'
import { listOf, textOf } from '@/utils/requests/oddAnswers'
import { readGroupPrices } from '../choice'
import { timeText } from '../clock'
import type { GroupEntry, GroupGoods } from '../records'

/** Groups of people who buy together. */

export interface Group {
  leader: GroupEntry
  /** The leader, and then all others who have paid. */
  members: GroupEntry[]
  state: 'open' | 'full' | 'failed'
  /** How many people or portions are still missing. */
  lacking: number
  /** In ms. */
  end: number
}

const isPaid = ({ orderStatus }: GroupEntry) => `${orderStatus}` === shopOrderStates.PAID
export const isLeader = ({ isLeader }: GroupEntry) => isLeader === 'T'

/** Whether the size of a group counts portions, not people. */
export const countsPortions = ({ groupType }: GroupGoods): boolean => `${groupType}` === '1'
export const unitOf = (goods: GroupGoods): string => (countsPortions(goods) ? '份' : '人')

/** The size that a group must reach: the same for all groups, or the one that its leader has chosen. */
function sizeOf({ groupNumber }: GroupEntry, goods: GroupGoods): number {
  const { priceType, list } = readGroupPrices(goods.groupExtra)
  const first = listOf(list)[0]?.groupNumber ?? goods.groupNumber
  return Number((Number(priceType) === 1 ? first : groupNumber) ?? first ?? 0)
}

/** Converts the entries of one group. `undefined` if its leader isn't among them. */
export function readGroup(entries: readonly GroupEntry[], goods: GroupGoods): Group | undefined {
  const leader = entries.find(isLeader)
  if (!leader) return undefined
  const states = entries.map(({ state }) => `${state}`)
  // A group that was full stays full, whatever has happened to its orders since.
  const isFull = states.includes(groupStates.FULL)
  const members = [leader, ...entries.filter((one) => one !== leader && isPaid(one))]
  const count = members
    .filter(isPaid)
    .reduce((sum, { number }) => sum + (countsPortions(goods) ? Number(number ?? 0) : 1), 0)
  const lacking = isFull ? 0 : Math.max(0, sizeOf(leader, goods) - count)
  return {
    leader,
    members,
    lacking,
    end: destinationTime(textOf(leader.groupEndTime)),
    state: states.includes(groupStates.FAILED) ? 'failed' : lacking ? 'open' : 'full',
  }
}

/** The groups that can be joined. `entries` may be in any order. */
export function openGroups(entries: readonly GroupEntry[], goods: GroupGoods): Group[] {
  return [...new Set(entries.map(({ leaderOrderNo }) => leaderOrderNo))]
    .map((leaderOrderNo) =>
      readGroup(
        entries.filter((one) => one.leaderOrderNo === leaderOrderNo),
        goods,
      ),
    )
    .filter((group) => group !== undefined)
    .filter(({ state, leader }) => state === 'open' && isPaid(leader))
}

/** The current state of a group: its time may run out while it is on the screen. */
export const stateAt = ({ state, end }: Group, now: number): Group['state'] =>
  state === 'open' && end <= now ? 'failed' : state

export const leftText = ({ end }: Group, now: number): string => (end > now ? timeText(end - now) : '0:0:0')
