import type { DistributorRecord } from '@/pages/distributor/api'
import { picture, state } from '../server'
import type { Visitor } from '../server'
import { moment } from '../world'

/** The fans of distributors. */

export interface FanRecord {
  id: string
  /** The distributor. Each visitor is the fan of one at most. */
  distributorId: string
  openId: string
  nickName: string | null
  logoUrl: string | null
  /** 0 if the fan isn't a member. */
  memberId: string | 0
  /** Whether they became a fan before they became a member. */
  joinedLater: boolean
  /** "YYYY-MM-DD HH:mm:ss" */
  since: string
  /** The index among the distributor's first fans. Only these have orders from before the sandbox started. */
  turn?: number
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
/** How many days ago a fan was won. The first three are recent. */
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
  turn,
  // A fan who shares neither name nor portrait.
  ...(turn === 5 && { nickName: null, logoUrl: null }),
})

const won = (distributorId: string, count: number) =>
  Array.from({ length: count }, (_, turn) => fan(distributorId, turn))

export const fans = state<FanRecord[]>('fans', () => [
  ...won('901001', 25),
  ...won('901003', 13),
  ...won('901024', 4),
  // This fan has an account of the app, to try what happens if a fan opens another distributor's invitation.
  {
    ...fan('901003', 13),
    openId: 'oVelmora1007',
    nickName: '听雨的阿黎',
    memberId: '701007',
    logoUrl: picture('avatar/1007.png'),
  },
])

export interface Period {
  /** "YYYY-MM-DDTHH:mm:ss"; empty for no limit. */
  beginDate?: string
  endDate?: string
}

export const isWithin = (time: string, { beginDate, endDate }: Period) =>
  (!beginDate || time >= beginDate.replace('T', ' ')) && (!endDate || time <= endDate.replace('T', ' '))

export const fanBy = ({ openId }: Pick<Visitor, 'openId'>) => fans.value.find((one) => one.openId === openId)

/** Makes a visitor the distributor's fan, unless they are a fan already. */
export function addFan(distributorId: string, visitor: Visitor): void {
  if (fanBy(visitor)) return
  const { openId, nick: nickName, avatar: logoUrl, member } = visitor
  const id = `F${distributorId}${fans.value.length}`
  const fan = { id, distributorId, openId, nickName, logoUrl, memberId: member?.memberId ?? (0 as const) }
  fans.value = [{ ...fan, joinedLater: false, since: moment() }, ...fans.value]
}

export const fansOf = (distributorId: string) => fans.value.filter((one) => one.distributorId === `${distributorId}`)

/** Counts the fans won in a period, and the members among them. */
export function countFans(distributorId: string, period: Period): Partial<DistributorRecord> {
  const counted = fansOf(distributorId).filter(({ since }) => isWithin(since, period))
  const members = counted.filter(({ memberId }) => memberId)
  return {
    fansNum: counted.length,
    fansMemberNumber: members.length,
    fansMemberAfterDevelop: members.filter(({ joinedLater }) => joinedLater).length,
  }
}
