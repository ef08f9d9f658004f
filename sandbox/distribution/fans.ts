import type { DistributorRecord } from '@/pages/distributor/api'
import type { FanBusiness } from '@/pages/distributor/fans/api'
import { picture, state } from '../server'
import { day, daysAhead, moment } from '../world'

/** Whom distributors have won as fans, and what these have bought through their links. */

export interface FanRecord {
  id: string
  /** The distributor. Nobody is the fan of two. */
  distributorId: string
  openId: string
  nickName: string | null
  logoUrl: string | null
  /** 0 for who is no member. */
  memberId: string | 0
  /** Whether they were won first and joined later. */
  joinedLater: boolean
  /** "YYYY-MM-DD HH:mm:ss" */
  since: string
}

const names = [
  ...[
    '山茶',
    '阿布',
    '小鹿',
    '云上行舟',
    '一碗米粉',
    '竹里听风',
    '老田',
    '慢半拍',
    '青石巷',
    '拾光者',
    '南瓜妈妈',
    '阿依',
  ],
  ...[
    '徒步的猫',
    '半山',
    '白露',
    '江上渔火',
    '大白',
    '芒种',
    '过客',
    '柚子茶',
    '石板路',
    '晚风',
    '稻草人',
    '雾里看花',
    '星野',
  ],
]
/** How many days ago they were won. The first three have come lately. */
const wonAgo = (turn: number) => (turn < 3 ? Math.ceil(turn / 2) : turn * 6)

const fan = (distributorId: string, turn: number): FanRecord => ({
  id: `F${distributorId}${turn}`,
  distributorId,
  openId: `oFan${distributorId}x${turn}`,
  nickName: names[turn % names.length]!,
  logoUrl: picture(`avatar/fan-${turn}.png`),
  memberId: turn % 3 ? `78${turn}` : 0,
  joinedLater: turn % 4 === 1,
  since: moment(-wonAgo(turn), '00:10:00'),
  // Who keeps their name and face to themselves.
  ...(turn === 5 && { nickName: null, logoUrl: null }),
})

const won = (distributorId: string, count: number) =>
  Array.from({ length: count }, (_, turn) => fan(distributorId, turn))

export const fans = state<FanRecord[]>('fans', () => [
  ...won('901001', 25),
  ...won('901003', 13),
  ...won('901024', 4),
  // An account of the app, for who opens somebody else's invitation.
  {
    ...{ ...fan('901003', 13), openId: 'oVelmora1007', nickName: '听雨的阿黎', memberId: '701007' },
    logoUrl: picture('avatar/1007.png'),
  },
])

export interface Bought {
  time: string
  price: number
  earned: number
  number: string
}

/** How many orders the fans have, in turns. The first list is longer than a page. */
const counts: Record<FanBusiness, number[]> = {
  room: [0, 1, 2, 14, 3, 1, 0, 5],
  ticket: [1, 2, 0, 12, 4, 0, 2],
  shop: [0, 1, 1, 3, 0],
  combination: [0, 1, 0, 2, 0, 0],
}

/** What a fan has bought, the newest first, and never before they were won. It is the same at every look. */
export function boughtBy({ id, distributorId, since }: FanRecord, business: FanBusiness): Bought[] {
  const turn = Number(id.slice(1 + distributorId.length))
  const count = counts[business][turn % counts[business].length]!
  const days = -daysAhead(since) + 1
  return Array.from({ length: count }, (_, index) => {
    const date = day(-((turn + index * 3) % days))
    // Who is paid in points gets many of them.
    const earned = (distributorId === '901003' ? 900 : 1) * (5 + ((turn * 7 + index * 3) % 40) / 2)
    const number = `${business.slice(0, 2).toUpperCase()}${date.replaceAll('-', '')}${`${turn}`.padStart(4, '0')}`
    return {
      ...{ time: `${date} 00:${20 + index}:00`, earned, price: earned * 12 },
      number: `${number}${`${index + 1}`.padStart(4, '0')}${turn}${index}88`.padEnd(22, '6'),
    }
  }).sort((a, b) => b.time.localeCompare(a.time))
}

export interface Period {
  /** "YYYY-MM-DDTHH:mm:ss"; empty for no limit. */
  beginDate?: string
  endDate?: string
}

export const isWithin = (time: string, { beginDate, endDate }: Period) =>
  (!beginDate || time >= beginDate.replace('T', ' ')) && (!endDate || time <= endDate.replace('T', ' '))

export const fansOf = (distributorId: string) => fans.value.filter((one) => one.distributorId === `${distributorId}`)

/** How many were won, and how many of them are members. */
export function countFans(distributorId: string, period: Period): Partial<DistributorRecord> {
  const counted = fansOf(distributorId).filter(({ since }) => isWithin(since, period))
  const members = counted.filter(({ memberId }) => memberId)
  return {
    fansNum: counted.length,
    fansMemberNumber: members.length,
    fansMemberAfterDevelop: members.filter(({ joinedLater }) => joinedLater).length,
  }
}
