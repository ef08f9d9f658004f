import { $getPageQRCode } from '@/utils/globalMethods/pages'
import { listOf } from '@/utils/oddAnswers'
import { CHANNEL } from '../api'
import type { SaleRules } from '../booking/days'
import type { PackBase, PackInfo } from './types'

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
    ...{ productCode, couponNo, distributorId, distributorOpenId, reserved },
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
  /** The ticket that is for a time slot. */
  timed?: { goodsCode: string; businessCode: string }
  least: number
  most: number
  takesCoupons: boolean
  suitCoupon: string
  /** The travel agency for which the visitor books. */
  companyCode: string
}

export function readPack(link: PackLink, base: PackBase, info: PackInfo, companyCode = ''): PackOnSale {
  const { ratePlan, hotelInfo, headerInfo } = info
  const tickets = listOf(info.ticketInfoList)
  const timed = tickets.filter(({ ticketType }) => ticketType === 'SESSION').pop()
  const realName = tickets.some(({ realNameFlag }) => realNameFlag === 'T')
  const { resrvNumMin, resrvNumMax, preTimeMin } = base.ratePlan ?? {}
  return {
    ...{ link, base, realName, companyCode },
    hotelCode: hotelInfo?.hotelCode ?? '',
    payMethod: ratePlan?.payMethod ?? '',
    logoUrl: listOf(base.pictureList)[0] ?? listOf(base.posterPictureList)[0] ?? '',
    nights: Number(ratePlan?.stayMin) || 0,
    hasHotel: Boolean(hotelInfo?.hotelGroupCode && tickets.length),
    ticketsEach: realName ? Math.max(1, ...tickets.map(({ goodsNum }) => Number(goodsNum) || 1)) : 1,
    timed: timed && { goodsCode: timed.goodsCode, businessCode: timed.businessCode ?? '' },
    least: resrvNumMin || 1,
    most: resrvNumMax || 99999,
    takesCoupons: Boolean(ratePlan?.ticket) && ratePlan?.ticket !== 'NONE' && ratePlan?.tickets !== '',
    suitCoupon: ratePlan?.tickets ?? '',
    detail: { preTimeMin },
    rules: { beginDate: headerInfo?.beginDate },
    onlyFirstDay: false,
  }
}
