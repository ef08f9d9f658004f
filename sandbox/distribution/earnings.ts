import type { EarningRecord, FanRecord } from '@/pages/distributor/earnings/records'
import { picture } from '../server'
import { day, hotels } from '../world'
import type { Member } from './members'

/** What distributors have earned in the last six months. It follows from who they are, and is the same at every look. */

export type Business = 'room' | 'shop' | 'ticket' | 'fans' | 'storedValue' | 'memberCard' | 'combination' | 'trip'

interface Earned {
  /** "YYYY-MM-DD HH:mm:ss" */
  time: string
  sum: number
  isSettled: boolean
  record: EarningRecord & FanRecord
}

/** How many a month. Rooms and tickets fill more than a page. */
const perMonth: Record<Business, number> = {
  ...{ room: 14, ticket: 12, shop: 6, fans: 3, storedValue: 2, memberCard: 2, combination: 3, trip: 2 },
}

const buyers = ['杨晚亭', '吴鹿鸣', '', '沈知微', '田守竹', '龙阿朵', '唐晓棠']
const goods = ['云隐山高山绿茶礼盒', '禾岭蜡染方巾', '清溪野生蜂蜜', '古法红糖姜茶']
/** Some have more decimals than money has. */
const commissions = [12.345, 1.15, 19.99, 8, 36.5, 5.2, 24]

/** The first day of the month so many months ago, and on how many of its days something can have been sold. */
function monthAgo(ago: number) {
  const [year = 0, month = 1, today = 1] = day().split('-').map(Number)
  const first = new Date(Date.UTC(year, month - 1 - ago, 1)).toISOString().slice(0, 7)
  return { month: first, days: ago ? 28 : today }
}

function make(business: Business, ago: number, turn: number): Earned {
  const { month, days } = monthAgo(ago)
  const date = `${month}-${`${days - (turn % days)}`.padStart(2, '0')}`
  const time = `${date} 0${turn % 8}:${10 + turn}:00`
  const isSettled = ago > 0
  const sum = commissions[(turn + ago) % commissions.length]!
  const number = `${date.replaceAll('-', '')}${business.length}${turn}${ago}`
  const buyer = buyers[(turn + ago) % buyers.length]
  const price = Math.round(sum * 1250) / 100
  const sta = isSettled ? 'O' : 'R'
  const subAccountSta = isSettled ? '1' : ''
  const records: Record<Business, () => EarningRecord & FanRecord> = {
    room: () => ({
      ...{ crsNo: `CR${number}`, realCmsSum: sum, realSalesSum: price, sta, subAccountSta },
      ...{ rsvMan: buyer, createDatetime: time },
    }),
    shop: () => ({
      ...{ orderNo: `SP${number}`, commissions: sum, totalPrice: price, status: isSettled ? '0' : '1' },
      ...{ goodsName: goods[turn % goods.length], receiver: buyer, payTime: time },
      // Part of the order was given back.
      ...(turn === 1 && { afterRefundOrderPrice: 0.5 }),
    }),
    ticket: () => ({
      ...{ mainOrderCode: `TK${number}`, commissions: sum, totalPrice: price, sta, subAccountSta },
      ...{ linkName: buyer, payTime: time },
    }),
    fans: () => ({
      ...{ fansNickname: ['山茶', '阿布', '小鹿'][turn % 3], fansSubscribeTime: time, fansCms: sum },
      ...{ logoUrl: picture(`avatar/fan-${turn}.png`), commissionsMode: 'Commissions' },
    }),
    storedValue: () => ({
      ...{ orderNo: `CZ${number}`, commissions: sum, totalPrice: price, subAccountSta, payTime: time },
    }),
    memberCard: () => ({
      ...{ orderNo: `HY${number}`, commissions: sum, totalPrice: price, subAccountSta, payTime: time },
      cardLevel: '云帆金卡',
    }),
    combination: () => ({
      ...{ orderNo: `ZH${number}`, commissions: sum, price, sta, subAccountSta, name: buyer, createDatetime: time },
      goodsName: `${hotels[turn]?.name}两天一晚套餐`,
    }),
    trip: () => ({
      ...{ orderNo: `YC${number}`, commission: sum, price, orderStatus: sta, rsvMan: buyer, createDatetime: time },
    }),
  }
  return { time, sum, isSettled, record: records[business]() }
}

export const earningsOf = ({ sells }: Member, business: Business): Earned[] =>
  sells
    ? Array.from({ length: 6 }, (_, ago) =>
        Array.from({ length: perMonth[business] }, (__, turn) => make(business, ago, turn)),
      ).flat()
    : []

export const sumOf = (earned: readonly { sum: number }[]) =>
  Math.round(earned.reduce((sum, one) => sum + one.sum, 0) * 1000) / 1000

/** The member's account: what is settled and not taken out yet can be. */
export function accountOf(member: Member) {
  const all = (Object.keys(perMonth) as Business[]).flatMap((business) => earningsOf(member, business))
  const settled = sumOf(all.filter(({ isSettled }) => isSettled))
  const total = sumOf(all)
  const cents = (sum: number) => Math.floor(sum * 100) / 100
  return { total: cents(total), waiting: cents(total - settled), balance: cents(settled - member.taken) }
}
