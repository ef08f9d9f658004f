import { refuse, state } from '../server'
import { slotRecords } from '../tickets/records'
import { findTicket } from '../tickets/stock'
import { daysAhead, hotels, moment, priceOn, stockOn, type Hotel, type Ticket } from '../world'

/** A package of the vendor: a stay with tickets, or tickets alone. Money in yuan. */
export interface Package {
  /** The id of the record in the operator's back end, which labels use. */
  id: string
  productCode: string
  descript: string
  shortName: string
  /** The price on a usual day. */
  price: number
  cover: string
  includes: string[]
  nights: number
  hotel?: Hotel
  room?: string
  /** The ticket, how many of it, and whether each has a named holder. */
  ticket: Ticket
  count: number
  realName?: boolean
  meal?: { name: string; place: string }
  perOrder?: [number, number]
  perDay: number
}

type Facts = Omit<Package, 'ticket' | 'perDay'> & { ticketCode: string; perDay?: number }

const [resort] = hotels
const facts: Facts[] = [
  {
    id: '7901',
    productCode: 'PACK-YYS2',
    descript: '云隐山两日茶旅：门票 + 山景房一晚 + 采茶',
    shortName: '云隐山两日茶旅',
    price: 699,
    cover: 'view/41-tea.jpg',
    includes: ['揽云度假酒店山景房一晚，含双早', '云隐山成人票2张', '茶园采茶一次'],
    nights: 1,
    hotel: resort,
    room: '山景大床房',
    ticketCode: 'YYS-A',
    count: 2,
    meal: { name: '茶园双人早餐', place: '揽云餐厅' },
  },
  {
    id: '7902',
    productCode: 'PACK-SQ1',
    descript: '松泉泡汤一日：温泉 + 古镇晚餐',
    shortName: '松泉泡汤一日',
    price: 268,
    cover: 'view/42-town.jpg',
    includes: ['松间堂公共汤池畅泡', '古镇长桌晚餐', '傩戏夜场座位票'],
    nights: 0,
    ticketCode: 'SQGZ-X',
    count: 1,
    meal: { name: '古镇长桌晚餐', place: '七井客栈天井' },
  },
  {
    id: '7903',
    productCode: 'PACK-LX1',
    descript: '鹿溪漂流一日：门票 + 漂流 + 接送',
    shortName: '鹿溪漂流一日',
    price: 238,
    cover: 'view/43-waterfall.jpg',
    includes: ['峡谷大门票1张', '全程漂流1次', '市区往返接送'],
    nights: 0,
    ticketCode: 'LXXG-PA',
    count: 1,
  },
  {
    id: '7904',
    productCode: 'PACK-YYS3',
    descript: '云隐山观星露营：门票 + 草甸帐篷一晚',
    shortName: '云隐山观星露营',
    price: 459,
    cover: 'view/44-balloons.jpg',
    includes: ['草甸帐篷一晚', '云隐山成人票1张'],
    nights: 1,
    hotel: resort,
    room: '草甸帐篷',
    ticketCode: 'YYS-A',
    count: 1,
    perDay: 0,
  },
  {
    id: '7905',
    productCode: 'PACK-YYS5',
    descript: '云隐山三日慢游：山景房两晚 + 索道联票',
    shortName: '云隐山三日慢游',
    price: 1288,
    cover: 'view/61-pillars.jpg',
    includes: ['揽云度假酒店山景房两晚，含双早', '门票＋索道往返联票1张，凭本人身份证上山'],
    nights: 2,
    hotel: resort,
    room: '山景大床房',
    ticketCode: 'YYS-R',
    count: 1,
    realName: true,
    perOrder: [1, 5],
  },
  {
    id: '7906',
    productCode: 'PACK-YYS0',
    descript: '云隐山市民开放日：门票 + 讲解',
    shortName: '云隐山市民开放日',
    price: 0,
    cover: 'view/62-ropeway.jpg',
    includes: ['云隐山门票1张', '跟随讲解员走一段茶马古道'],
    nights: 0,
    ticketCode: 'YYS-A',
    count: 1,
    perOrder: [1, 2],
  },
]

export const packages: Package[] = facts.map(({ ticketCode, perDay = 20, ...pack }) => ({
  ...pack,
  perDay,
  ticket: findTicket(ticketCode),
}))

export const findPackage = (code: string): Package =>
  packages.find(({ productCode }) => productCode === code) ?? refuse('该产品已下架')

/** The number sold, by package and day. */
const sold = state<Record<string, number>>('soldPackages', () => ({}))

export const packagePrice = ({ price }: Package, date: string) => priceOn(date, price)

export function packagesLeft({ productCode, perDay, nights, ticket }: Package, date: string): number {
  // A visitor who stays overnight can use the ticket on the next day.
  const isOver =
    !nights &&
    ticket.slots &&
    slotRecords(ticket, date).every(({ latestRsvTime }) => `${date} ${latestRsvTime}` < moment())
  if (!perDay || daysAhead(date) < 0 || isOver) return 0
  return Math.max(0, stockOn(date, productCode, perDay) - (sold.value[`${productCode}|${date}`] ?? 0))
}

/** Sells packages, or returns them if `count` is negative. */
export function takePackages(pack: Package, date: string, count: number): void {
  if (packagesLeft(pack, date) < count) refuse('该日期套餐已售罄，请选择其他日期')
  const key = `${pack.productCode}|${date}`
  sold.value[key] = Math.max(0, (sold.value[key] ?? 0) + count)
}
