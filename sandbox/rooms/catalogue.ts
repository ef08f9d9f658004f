import { cancelConditions } from '@/utils/marlix/codes'
import type { CancelCondition } from '@/utils/marlix/codes'
import { refuse, state } from '../server'
import { days, daysAhead, findHotel, priceOn, roomsOn, type Hotel } from '../world'

/** The rooms of the hotels and the rates at which they are sold. Money in yuan. */

export interface RoomType {
  rmtype: string
  name: string
  /** The price as a multiple of the cheapest room's. */
  price: number
  /** The share of the hotel's rooms that are of this type. `most` limits their number if there are hardly any. */
  share: number
  most?: number
  fullTonight?: boolean
  squareMeter: string
  floor: string
  bedType: string
  sleeps: number
  landscape: string
  window: string
  extraBed: string
  /** Has a video besides the pictures. */
  film?: boolean
  /** Has no picture at all. */
  bare?: boolean
}

const roomTypes: RoomType[] = [
  {
    rmtype: 'STD',
    name: '标准双床房',
    price: 1,
    share: 0.4,
    squareMeter: '28㎡',
    floor: '2-6层',
    bedType: '2张1.2米单人床',
    sleeps: 2,
    landscape: '庭院',
    window: '有窗',
    extraBed: '不可加床',
    film: true,
  },
  {
    rmtype: 'VIEW',
    name: '观景大床房',
    price: 1.3,
    share: 0.3,
    squareMeter: '35㎡',
    floor: '7-12层',
    bedType: '1张1.8米大床',
    sleeps: 2,
    landscape: '山景',
    window: '落地窗',
    extraBed: '可加床，120元/晚',
    most: 2,
  },
  {
    rmtype: 'FAM',
    name: '花园景观亲子家庭房（带儿童床、滑梯和读书角）',
    price: 1.55,
    share: 0.2,
    squareMeter: '46㎡',
    floor: '3-5层',
    bedType: '1张1.8米大床和1张1.2米儿童床',
    sleeps: 3,
    landscape: '花园',
    window: '有窗',
    extraBed: '可加床，免费',
  },
  {
    rmtype: 'SUI',
    name: '云上套房',
    price: 2.4,
    share: 0.1,
    squareMeter: '78㎡',
    floor: '顶层',
    bedType: '1张2米大床',
    sleeps: 2,
    landscape: '全景',
    window: '落地窗',
    extraBed: '不可加床',
    fullTonight: true,
    bare: true,
  },
]

export interface Rate {
  code: string
  name: string
  /** The price as a multiple of the cheapest rate's. */
  price: number
  breakfasts: number
  cancelCondition: CancelCondition
  cancelPrehour?: number
  cancelRules?: { refundMoney: number; refundRate: number; preTime: number; preTimeEnd: number }[]
  payMethod: 'PP' | 'CS'
  /** How many coupons an order accepts. */
  ticket: 'NONE' | 'ROOM' | 'ROOM_NIGHT' | 'RESRV'
  /** The package that goes with it. */
  combo?: string
  membersOnly?: boolean
  /** Not sold for now, or closed for these days. */
  stopped?: boolean
  closed?: boolean
  perOrder?: [least: number, most: number]
}

/** Cancelling is free until noon of the day before. Then it costs half of the price, and later all of it. */
const steps = [
  { refundMoney: 0, refundRate: 0, preTime: -1, preTimeEnd: -24 },
  { refundMoney: 0, refundRate: 50, preTime: -24, preTimeEnd: 0 },
  { refundMoney: 0, refundRate: 100, preTime: 0, preTimeEnd: -1 },
]

const rates: Rate[] = [
  {
    code: 'NC',
    name: '特惠价 不含早',
    price: 1,
    breakfasts: 0,
    cancelCondition: cancelConditions.NEVER,
    payMethod: 'PP',
    ticket: 'NONE',
  },
  {
    code: 'DT',
    name: '灵活价 不含早',
    price: 1.05,
    breakfasts: 0,
    cancelCondition: cancelConditions.IN_TIME,
    cancelPrehour: 6,
    payMethod: 'PP',
    ticket: 'ROOM_NIGHT',
  },
  {
    code: 'BF',
    name: '含双早',
    price: 1.12,
    breakfasts: 2,
    cancelCondition: cancelConditions.BY_RULES,
    cancelRules: steps,
    payMethod: 'PP',
    ticket: 'ROOM',
  },
  {
    code: 'MEM',
    name: '会员专享 含双早',
    price: 1.064,
    breakfasts: 2,
    cancelCondition: cancelConditions.BY_RULES,
    cancelRules: steps,
    payMethod: 'PP',
    ticket: 'ROOM_NIGHT',
    membersOnly: true,
  },
  {
    code: 'UL',
    name: '随时退 含双早',
    price: 1.2,
    breakfasts: 2,
    cancelCondition: cancelConditions.ANYTIME,
    payMethod: 'CS',
    ticket: 'RESRV',
  },
  {
    code: 'TEA',
    name: '茶山慢享套餐',
    price: 1.45,
    breakfasts: 2,
    cancelCondition: cancelConditions.IN_TIME,
    cancelPrehour: -18,
    payMethod: 'PP',
    ticket: 'RESRV',
    combo: 'TEA',
    perOrder: [1, 2],
  },
  {
    code: 'EARLY',
    name: '早鸟价（提前30天）',
    price: 1.01,
    breakfasts: 0,
    cancelCondition: cancelConditions.NEVER,
    payMethod: 'PP',
    ticket: 'NONE',
    stopped: true,
  },
  {
    code: 'LONG',
    name: '连住价（两晚起）',
    price: 1.02,
    breakfasts: 1,
    cancelCondition: cancelConditions.IN_TIME,
    cancelPrehour: 0,
    payMethod: 'PP',
    ticket: 'NONE',
    closed: true,
  },
]

/** Hotels with up to three stars have fewer types of rooms. */
export const roomsOf = ({ star }: Hotel): RoomType[] => roomTypes.slice(0, star > 3 ? 4 : 2)

/** The first type of room is sold at all rates, the others at some of them. */
export const ratesOf = ({ rmtype }: RoomType): Rate[] =>
  rates.filter(({ code }) => rmtype === 'STD' || !['NC', 'EARLY', 'LONG'].includes(code))

export interface Offer {
  hotel: Hotel
  room: RoomType
  rate: Rate
}

export const productCodeOf = ({ hotel, room, rate }: Offer) => `${hotel.code}-${room.rmtype}-${rate.code}`

export function findOffer(productCode: string): Offer {
  const [hotelCode = '', rmtype, code] = productCode.split('-')
  const hotel = findHotel(hotelCode) ?? refuse('酒店不存在')
  const room = roomsOf(hotel).find((one) => one.rmtype === rmtype) ?? refuse('该房型已下架')
  const rate = ratesOf(room).find((one) => one.code === code) ?? refuse('该价格已下架')
  return { hotel, room, rate }
}

/** The nights of a stay. */
export const nightsOf = (from: string, to: string) => days(from, to).filter((date) => date < to.slice(0, 10))

/** The price of one night. Only members' prices include fen. */
export function nightPrice({ hotel, room, rate }: Offer, date: string): number {
  const price = priceOn(date, hotel.price) * room.price * rate.price
  return rate.membersOnly ? Math.round(price * 100) / 100 : Math.round(price)
}

/** The number of rooms sold, by hotel, room type and night. Rooms that a test takes away count as sold. */
const sold = state<Record<string, number>>('soldRooms', () => ({}))
const keyOf = (hotel: Hotel, room: RoomType, date: string) => [hotel.code, room.rmtype, date].join('|')

function leftOn(hotel: Hotel, room: RoomType, date: string): number {
  const all = roomsOn(hotel, date)
  const isFull = !all || (room.fullTonight && !daysAhead(date))
  const stock = isFull ? 0 : Math.min(room.most ?? Infinity, Math.max(1, Math.round(all * room.share)))
  return Math.max(0, stock - (sold.value[keyOf(hotel, room, date)] ?? 0))
}

/** The number of rooms that are free on all nights of a stay. */
export const roomsLeft = (hotel: Hotel, room: RoomType, nights: string[]) =>
  Math.min(...nights.map((date) => leftOn(hotel, room, date)))

/** Sells rooms, or gives them back if `count` is negative. */
export function takeRooms(hotel: Hotel, room: RoomType, nights: string[], count: number): void {
  for (const date of nights) {
    const key = keyOf(hotel, room, date)
    sold.value[key] = Math.max(0, (sold.value[key] ?? 0) + count)
  }
}
