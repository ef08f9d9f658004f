import type { Ranked } from '@/pages/distributor/ranking/api'
import type { Business as RankedBusiness, Choice } from '@/pages/distributor/ranking/choices'
import { seededRandom } from '../pictures/draw'
import { picture, visitors } from '../server'
import { day, hotels } from '../world'
import { earningsOf, sumOf } from './earnings'
import type { Business } from './earnings'
import { members } from './members'
import type { Member } from './members'

/** The rankings of distributors: those of `members.ts`, and four dozen others who only appear here. */

interface Seller extends Pick<Ranked, 'nickName' | 'logoUrl' | 'hotelName' | 'depName'> {
  /** Missing for those who only appear in the rankings. */
  member?: Member
  earned: (business: Business, period: Choice['period']) => number
  /** The sales for each yuan earned. */
  worth: number
}

const kinds: Record<Exclude<RankedBusiness, 'ALLSUM'>, Business> = {
  COMBINATION: 'combination',
  TICKET: 'ticket',
  FANS: 'fans',
  MEMBER: 'memberCard',
  SHOP: 'shop',
  CMS: 'room',
}

const all: Business[] = [...Object.values(kinds), 'storedValue', 'trip']

const begins: Record<Choice['period'], () => string> = {
  ALL: () => '',
  DAY: () => day(),
  MONTH: () => day().slice(0, 7),
}

const ofMember = (member: Member): Seller => {
  const { nick, avatar } = visitors.value.find(({ id }) => id === member.visitorId)!
  return {
    member,
    nickName: nick,
    logoUrl: avatar,
    worth: 12.5,
    hotelName: hotels.find(({ code }) => code === member.hotelCode)?.name ?? 'Velmora酒店集团',
    depName: member.roleType === '1' ? '前厅部' : '',
    earned: (business, period) => sumOf(earningsOf(member, business).filter(({ time }) => time >= begins[period]())),
  }
}

const families = '杨吴龙田石麻向唐'
const names = ['秀兰', '明远', '小满', '阿依', '思源', '晓峰']
const departments = ['前厅部', '客房部', '餐饮部', '市场营销部', '工程部', '人力资源部']

/** Each day, month and business has its own winners. A longer period never counts less than a shorter one. */
function other(turn: number): Seller {
  const nickName = families[turn % families.length]! + names[Math.floor(turn / families.length)]!
  // Distributors 20 and 21 always share a rank.
  const luck = turn === 21 ? 20 : turn
  const worth = seededRandom(`worth ${luck}`).between(6, 18)
  const sold = (business: Business, when: string, share: number, most: number) => {
    const random = seededRandom(`${luck} ${business} ${when}`)
    return random() < share ? random.whole(100, most * 100) / 100 : 0
  }
  return {
    nickName,
    worth,
    // Some have no portrait, and some belong to no department.
    logoUrl: turn % 9 === 4 ? null : picture(`avatar/seller-${turn}.png`),
    hotelName: hotels[turn % hotels.length]!.name,
    depName: turn % 7 === 3 ? null : departments[turn % departments.length],
    earned: (business, period) => {
      const today = sold(business, day(), business === 'fans' ? 0.04 : 0.3, 40)
      const month = period === 'DAY' ? 0 : sold(business, day().slice(0, 7), 0.8, 160)
      return today + month + (period === 'ALL' ? sold(business, 'before', 1, 900) : 0)
    },
  }
}
const others = Array.from({ length: 48 }, (_, turn) => other(turn))

export function rankingOf({ type, period, queryType }: Choice): (Ranked & { member?: Member; sum: number })[] {
  const counted = type === 'ALLSUM' ? all : [kinds[type]]
  const sellers = [...members.value.filter(({ sta }) => sta === 'I').map(ofMember), ...others]
  const sums = sellers
    .map(({ earned, worth, ...seller }) => {
      const commission = counted.reduce((sum, business) => sum + earned(business, period), 0)
      const cents = Number((commission * (queryType === 'ORDERPRICE' ? worth : 1) * 100).toPrecision(12))
      return { ...seller, sum: Math.floor(cents) / 100 }
    })
    .filter(({ sum }) => sum > 0)
    .sort((one, two) => two.sum - one.sum)
  return sums.map((seller) => ({ ...seller, totalOrder: sums.findIndex(({ sum }) => sum === seller.sum) + 1 }))
}

/** The member's rank among all distributors, by everything earned so far; 0 if that is nothing. */
export const placeOf = (member: Member) =>
  rankingOf({ type: 'ALLSUM', period: 'ALL', queryType: 'COMMISSION' }).find((one) => one.member === member)
    ?.totalOrder ?? 0
