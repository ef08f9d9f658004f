import type { EarningRecord, FanRecord } from '@/pages/distributor/earnings/records'
import { picture } from '../server'
import { day, hotels } from '../world'
import type { Member } from './members'
import { promotedOrders } from './promoted'

/** The earnings of distributors in the last six months. They are computed, and the same in every response. */

export type Business = 'room' | 'shop' | 'ticket' | 'fans' | 'storedValue' | 'memberCard' | 'combination' | 'trip'

interface Earned {
  /** "YYYY-MM-DD HH:mm:ss" */
  time: string
  sum: number
  isSettled: boolean
  record: EarningRecord & FanRecord
}

/** The number of entries a month. Rooms and tickets fill more than a page. */
const perMonth: Record<Business, number> = {
  room: 14,
  ticket: 12,
  shop: 6,
  fans: 3,
  storedValue: 2,
  memberCard: 2,
  combination: 3,
  trip: 2,
}

const buyers = ['杨晚亭', '吴鹿鸣', '', '沈知微', '田守竹', '龙阿朵', '唐晓棠']
const goods = ['云隐山高山绿茶礼盒', '禾岭蜡染方巾', '清溪野生蜂蜜', '古法红糖姜茶']
/** In yuan. Some have more than two decimals. */
const commissions = [12.345, 1.15, 19.99, 8, 36.5, 5.2, 24]

/** The month `ago` months back as "YYYY-MM", and the number of its days on which something can have been sold. */
function monthAgo(ago: number) {
  const [year = 0, month = 1, today = 1] = day().split('-').map(Number)
  const first = new Date(Date.UTC(year, month - 1 - ago, 1)).toISOString().slice(0, 7)
  return { month: first, days: ago ? 28 : today }
}

interface Sale {
  number: string
  sum: number
  price: number
  buyer?: string
  time: string
  isSettled: boolean
  title?: string
}

/** Writes a sale as a record of its business: each business has its own names for the fields. */
function write(business: Business, { number, sum, price, buyer, time, isSettled, title }: Sale): EarningRecord {
  const sta = isSettled ? 'O' : 'R'
  const subAccountSta = isSettled ? '1' : ''
  const records: Record<Exclude<Business, 'fans'>, () => EarningRecord> = {
    room: () => ({
      crsNo: number,
      realCmsSum: sum,
      realSalesSum: price,
      sta,
      subAccountSta,
      rsvMan: buyer,
      createDatetime: time,
    }),
    shop: () => ({
      orderNo: number,
      commissions: sum,
      totalPrice: price,
      status: isSettled ? '0' : '1',
      goodsName: title,
      receiver: buyer,
      payTime: time,
    }),
    ticket: () => ({
      mainOrderCode: number,
      commissions: sum,
      totalPrice: price,
      sta,
      subAccountSta,
      linkName: buyer,
      payTime: time,
    }),
    storedValue: () => ({
      orderNo: number,
      commissions: sum,
      totalPrice: price,
      subAccountSta,
      payTime: time,
    }),
    memberCard: () => ({
      orderNo: number,
      commissions: sum,
      totalPrice: price,
      subAccountSta,
      payTime: time,
      cardLevel: title,
    }),
    combination: () => ({
      orderNo: number,
      commissions: sum,
      price,
      sta,
      subAccountSta,
      name: buyer,
      createDatetime: time,
      goodsName: title,
    }),
    trip: () => ({
      orderNo: number,
      commission: sum,
      price,
      orderStatus: sta,
      rsvMan: buyer,
      createDatetime: time,
    }),
  }
  return business === 'fans' ? {} : records[business]()
}

const prefixes: Partial<Record<Business, string>> = {
  room: 'CR',
  shop: 'SP',
  ticket: 'TK',
  storedValue: 'CZ',
  memberCard: 'HY',
  combination: 'ZH',
  trip: 'YC',
}

function make(business: Business, ago: number, turn: number): Earned {
  const { month, days } = monthAgo(ago)
  const date = `${month}-${`${days - (turn % days)}`.padStart(2, '0')}`
  const time = `${date} 0${turn % 8}:${10 + turn}:00`
  const isSettled = ago > 0
  const sum = commissions[(turn + ago) % commissions.length]!
  const titles: Partial<Record<Business, string>> = {
    shop: goods[turn % goods.length],
    memberCard: '云帆金卡',
    combination: `${hotels[turn]?.name}两天一晚套餐`,
  }
  const record = write(business, {
    number: `${prefixes[business]}${date.replaceAll('-', '')}${business.length}${turn}${ago}`,
    sum,
    price: Math.round(sum * 1250) / 100,
    buyer: buyers[(turn + ago) % buyers.length],
    time,
    isSettled,
    title: titles[business],
  })
  const fan: FanRecord = {
    fansNickname: ['山茶', '阿布', '小鹿'][turn % 3],
    fansSubscribeTime: time,
    fansCms: sum,
    logoUrl: picture(`avatar/fan-${turn}.png`),
  }
  return {
    time,
    sum,
    isSettled,
    record: {
      ...(business === 'fans' ? fan : record),
      // Part of the order was refunded.
      ...(business === 'shop' && turn === 1 && { afterRefundOrderPrice: 0.5 }),
    },
  }
}

const channels = { room: 'room', shop: 'shop', ticket: 'ticket', combination: 'pack' } as const

/** Earnings from orders since the sandbox started. */
function newest({ id }: Member, business: Business): Earned[] {
  const channel = business in channels && channels[business as keyof typeof channels]
  if (!channel) return []
  return promotedOrders(id, channel).map(({ sum, buyer, time, summary: { orderNo: number, price, title } }) => ({
    time,
    sum,
    isSettled: false,
    record: write(business, { number, sum, price, buyer, time, isSettled: false, title }),
  }))
}

export const earningsOf = (member: Member, business: Business): Earned[] => [
  ...newest(member, business),
  ...(member.sells
    ? Array.from({ length: 6 }, (_, ago) =>
        Array.from({ length: perMonth[business] }, (__, turn) => make(business, ago, turn)),
      ).flat()
    : []),
]

export const sumOf = (earned: readonly { sum: number }[]) =>
  Math.round(earned.reduce((sum, one) => sum + one.sum, 0) * 1000) / 1000

/** The member's account in yuan. Settled earnings that haven't been withdrawn are the `balance`. */
export function accountOf(member: Member) {
  const all = (Object.keys(perMonth) as Business[]).flatMap((business) => earningsOf(member, business))
  const settled = sumOf(all.filter(({ isSettled }) => isSettled))
  const total = sumOf(all)
  const cents = (sum: number) => Math.floor(Math.round(sum * 1000) / 10) / 100
  return { total: cents(total), waiting: cents(total - settled), balance: cents(settled - member.taken) }
}

const POINTS_PER_YUAN = 10
export const rateOf = ({ inPoints }: Member) => (inPoints ? POINTS_PER_YUAN : 1)
/** Converts a sum in yuan to the member's unit. Points are whole numbers, and never rounded up. */
export const inUnits = (member: Member, yuan: number) =>
  member.inPoints ? Math.floor(Number((yuan * rateOf(member)).toPrecision(12))) : Math.round(yuan * 100) / 100
