import { useStore } from '@/store'
import { config, mxGet, mxPost } from '@/utils/marlix/client'
import { getCurrentCard, getReservationMan } from '@/utils/marlix/member'
import { fetchOptions } from '@/utils/marlix/options'
import { listOf } from '@/utils/requests/oddAnswers'
import { Refusal } from '@/utils/requests/tellFailure'
import { read } from '../booking/api'
import type { Period } from '../booking/days'
import { orderOptions } from '../booking/options'
import type { DailyTicket, TicketResponse, TimeSlot } from '../types'
import { readPack } from './product'
import type { PackLink, PackOnSale } from './product'
import type { PackBase, PackCheckRequest, PackDay, PackInfo, PackOrder, PackOrderRequest } from './types'

export type * from './types'

/** Requests to the vendor about packages and their orders. */

const normal = { productChannel: 'NORMAL' }

/** The card that decides on the visitor's prices. Without one, the vendor's codes for no particular card. */
function cardOf() {
  const { cardLevel, cardType } = getCurrentCard() ?? useStore().mxUserInfo
  return { cardLevel: cardLevel || 'OPY', cardType: cardType || 'OPT' }
}

const packOptions = {
  isOpenTravelAgencyMode: 'F',
  isOpenTicketCoupon: orderOptions.isOpenTicketCoupon,
  isSubmitOrderNickname: orderOptions.isSubmitOrderNickname,
}
export type PackOptions = typeof packOptions

/** Loads a package with the operator's switches, which apply only to packages that take coupons. */
export async function fetchPack(link: PackLink): Promise<{ product: PackOnSale; options: PackOptions }> {
  const { productCode, channel } = link
  const { appid, componentAppid, hotelCode, hotelGroupCode, hotelGroupId } = config
  const fetchInfo = (companyCode = '') =>
    mxPost<TicketResponse<PackInfo>>('/api/hotel/queryPackProductInfo.json', {
      productCode,
      clientChannel: channel,
      ...normal,
      appid,
      componentAppid,
      hotelCode,
      hotelGroupCode,
      hotelGroupId,
      ...(useStore().mxUserInfo.cardType && cardOf()),
      ...(companyCode && { companyCode, channel, otaChannel: channel }),
    })
  const [base, info, loadedOptions] = await Promise.all([
    mxGet<{ resultInfo?: PackBase | null } | null>('/api/hotel/queryPackBaseInfo.json', {
      hotelGroupCode,
      productCode,
      otaChannel: channel,
      clientChannel: channel,
    }),
    fetchInfo(),
    fetchOptions(packOptions),
  ])
  if (!base?.resultInfo) throw new Refusal('没有找到该产品')
  const found = readPack(link, base.resultInfo, read(info) ?? {})
  const options = found.takesCoupons ? loadedOptions : packOptions
  const companyCode = options.isOpenTravelAgencyMode === 'T' ? (getReservationMan()?.companyCode ?? '') : ''
  if (!companyCode) return { product: found, options }
  // Travel agencies have terms of their own.
  const terms = read(await fetchInfo(companyCode)) ?? {}
  return { product: readPack(link, base.resultInfo, terms, companyCode), options }
}

const company = ({ companyCode }: PackOnSale) => companyCode && { companyCode }

export async function fetchPackDays(product: PackOnSale, [fromDate, toDate]: Period): Promise<DailyTicket[]> {
  const { productCode, channel, reserved, shopOrderNo } = product.link
  const { appid, componentAppid, hotelCode, hotelGroupCode, hotelGroupId } = config
  const response = await mxGet<TicketResponse<PackDay[]>>('/api/hotel/queryPackDailyDetail.json', {
    fromDate,
    toDate,
    clientChannel: channel,
    otaChannel: channel,
    channel,
    ...normal,
    hotelCode,
    productCode,
    ticketCode: '',
    ...cardOf(),
    shopCode: '',
    pageSize: 31,
    appid,
    componentAppid,
    hotelGroupCode,
    hotelGroupId,
    ...(reserved ? { companyCode: '', shopOrderNo } : company(product)),
  })
  // For a package that was paid in the vendor's shop, this is a surcharge: without one, nothing is due.
  const missing = reserved ? 0 : NaN
  return listOf(read(response)).map((day) => ({ ...day, realPrice: Number(day.realPrice ?? day.price ?? missing) }))
}

/** Loads the slots of the package's timed ticket on a day. */
export async function fetchPackSlots(product: PackOnSale, occDate: string): Promise<TimeSlot[]> {
  const { goodsCode = '', businessCode } = product.timed ?? {}
  const response = await mxPost<TicketResponse<TimeSlot[]> | null>('/api/hotel/queryTicketTimeFrame.json', {
    hotelGroupCode: config.hotelGroupCode || businessCode,
    ticketGoodsCode: goodsCode,
    occDate,
    isPack: 'T',
    ...company(product),
  })
  // Unlike the slots of a single ticket, those of a package can be booked until they end.
  return listOf(read(response)).map((slot) => ({ ...slot, latestRsvTime: slot.latestRsvTime || slot.endTime }))
}

/** Resolves if the stay and the tickets are available. */
export const checkPackOrder = (request: PackCheckRequest) =>
  mxPost<unknown>('/api/hotel/product/newResrvCheck.json', request)

/** Places the order and resolves with its number. */
export const savePackOrder = (request: PackOrderRequest) => mxPost<string>('/api/hotel/saveOrder.json', request)

/* ---------- orders ---------- */

const { hotelGroupCode } = config

export async function fetchPackOrder(mxRsvNo: string): Promise<PackOrder> {
  const response = await mxGet<{ resultInfo?: PackOrder | null } | null>('/api/snow/queryOrderDetail.json', {
    mxRsvNo,
    hotelGroupCode,
  })
  const order = response?.resultInfo
  if (!order?.order || !order.resrvBase) throw new Error(`The vendor has no package order ${mxRsvNo}`)
  return order
}

/** The vendor's response to a refund, also if it refuses. */
export interface PackRefund {
  /** "0" if the refund was filed. */
  resultCode?: string | number | null
  resultMsg?: string | null
}

export const refundPack = (mxRsvNo: string) =>
  mxGet<PackRefund | null>('/api/hotel/cancel/refundPack.json', {
    mxRsvNo,
    hotelGroupCode,
    isMiniApp: false,
  })
