import { $getPageQRCode } from '@/utils/globalMethods/pages'
import { listOf } from '@/utils/requests/oddAnswers'
import { CHANNEL } from '../api'
import type { SaleRules } from '../booking/days'
import type { PackBase, PackInfo, PackTicket } from './types'

/** The parameters with which the visitor has opened a package. */
export interface PackLink {
  productCode: string
  /** The day for which the visitor needs the package. The form suggests it if it is on sale. */
  date?: string
  couponNo: string
  distributorId: string
  distributorOpenId: string
  channel: string
  /** The initial quantity. */
  unit: number
  /** `unit` packages are already paid in the vendor's shop: the visitor only chooses their days here. */
  reserved: boolean
  shopOrderNo: string
}

/** Reads the page's query. If it has a scanned link under `q`, only the parameters of that link count. */
export function readPackLink(query: Record<string, string>): PackLink {
  const given = query.q ? $getPageQRCode(query.q) : query
  const { productCode = '', couponNo = '', distributorId = '', distributorOpenId = '', shopOrderNo = '' } = given
  const reserved = given.orderType === 'reservation'
  return {
    productCode,
    date: given.date,
    couponNo,
    distributorId,
    distributorOpenId,
    reserved,
    shopOrderNo: reserved ? shopOrderNo : '',
    channel: (reserved && given.otaChannel?.toUpperCase()) || CHANNEL,
    unit: Math.max(1, Math.floor(Number(given.unit)) || 1),
  }
}

/** A package as the order form uses it, read from two responses of the vendor. */
export interface PackOnSale extends SaleRules {
  link: PackLink
  base: PackBase
  hotelCode: string
  payMethod: string
  logoUrl: string
  nights: number
  /** The package includes a stay, so that the tickets have a day of their own. */
  hasHotel: boolean
  /** Each ticket needs a named holder. */
  realName: boolean
  /** How many holders one package has. */
  ticketsEach: number
  /** The ticket for a time slot, and how many seats a package takes in the slot. */
  timed?: { goodsCode: string; businessCode: string; seatsEach: number }
  least: number
  most: number
  takesCoupons: boolean
  suitCoupon: string
  /** The travel agency for which the visitor books. */
  companyCode: string
}

/** How many of this ticket a package contains. */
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
    // Coupons are excluded only by what the vendor writes here, not by missing fields.
    takesCoupons: !['NONE', ''].includes(ratePlan?.ticket ?? 'ALL') && ratePlan?.tickets !== '',
    suitCoupon: ratePlan?.tickets ?? '',
    detail: { preTimeMin: Number(preTimeMin) || 0 },
    rules: { beginDate: headerInfo?.beginDate },
    onlyFirstDay: false,
  }
}
