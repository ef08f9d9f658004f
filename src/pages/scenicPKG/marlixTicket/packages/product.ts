import { $getPageQRCode } from '@/utils/globalMethods/pages'
import { listOf } from '@/utils/oddAnswers'
import { CHANNEL } from '../api'
import type { SaleRules } from '../booking/days'
import type { PackBase, PackInfo, PackTicket } from './types'

/** How the visitor has come to a package. */
export interface PackLink {
  productCode: string
  couponNo: string
  distributorId: string
  distributorOpenId: string
  channel: string
  /** How many at first. */
  unit: number
  /** Paid in the vendor's shop already: only the days are chosen here, for `unit` packages. */
  reserved: boolean
  shopOrderNo: string
}

/** Reads the page's query. A scanned link comes whole, under `q`, and then nothing else counts. */
export function readPackLink(query: Record<string, string>): PackLink {
  const given = query.q ? $getPageQRCode(query.q) : query
  const { productCode = '', couponNo = '', distributorId = '', distributorOpenId = '', shopOrderNo = '' } = given
  const reserved = given.orderType === 'reservation'
  return {
    productCode,
    couponNo,
    distributorId,
    distributorOpenId,
    reserved,
    shopOrderNo: reserved ? shopOrderNo : '',
    channel: (reserved && given.otaChannel?.toUpperCase()) || CHANNEL,
    unit: Math.max(1, Math.floor(Number(given.unit)) || 1),
  }
}

/** A package as the order form knows it: what the vendor spreads over two answers, read once. */
export interface PackOnSale extends SaleRules {
  link: PackLink
  base: PackBase
  hotelCode: string
  payMethod: string
  logoUrl: string
  nights: number
  /** With a stay, so that the tickets have a day of their own. */
  hasHotel: boolean
  /** One named holder for each ticket. */
  realName: boolean
  /** How many holders one package has. */
  ticketsEach: number
  /** The ticket that is for a time slot, and how many seats one package takes in it. */
  timed?: { goodsCode: string; businessCode: string; seatsEach: number }
  least: number
  most: number
  takesCoupons: boolean
  suitCoupon: string
  /** The travel agency for which the visitor books. */
  companyCode: string
}

/** How many of a ticket are in one package. */
const countOf = ({ goodsNum }: PackTicket) => Math.max(1, Number(goodsNum) || 1)

export function readPack(link: PackLink, base: PackBase, info: PackInfo, companyCode = ''): PackOnSale {
  const { ratePlan, hotelInfo, headerInfo } = info
  const tickets = listOf(info.ticketInfoList)
  const timed = tickets.filter(({ ticketType }) => ticketType === 'SESSION').pop()
  const realName = tickets.some(({ realNameFlag }) => realNameFlag === 'T')
  const { resrvNumMin, resrvNumMax, preTimeMin } = base.ratePlan ?? {}
  return {
    link,
    base,
    realName,
    companyCode,
    hotelCode: hotelInfo?.hotelCode ?? '',
    payMethod: ratePlan?.payMethod ?? '',
    logoUrl: listOf(base.pictureList)[0] ?? listOf(base.posterPictureList)[0] ?? '',
    nights: Number(ratePlan?.stayMin) || 0,
    hasHotel: Boolean(hotelInfo?.hotelGroupCode && tickets.length),
    ticketsEach: realName ? Math.max(...tickets.map(countOf)) : 1,
    timed: timed && {
      goodsCode: timed.goodsCode,
      businessCode: timed.businessCode ?? '',
      seatsEach: countOf(timed),
    },
    least: Number(resrvNumMin) || 1,
    most: Number(resrvNumMax) || 99999,
    // Only what the vendor writes rules them out, not what it leaves away.
    takesCoupons: !['NONE', ''].includes(ratePlan?.ticket ?? 'ALL') && ratePlan?.tickets !== '',
    suitCoupon: ratePlan?.tickets ?? '',
    detail: { preTimeMin: Number(preTimeMin) || 0 },
    rules: { beginDate: headerInfo?.beginDate },
    onlyFirstDay: false,
  }
}
