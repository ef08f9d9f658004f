import { useStore } from '@/store'
import { addDays, destinationDate } from '@/utils/dates'
import { jAlert3 } from '@/utils/globalMethods/messages'
import { config, mxPost, mxRelay } from '@/utils/marlix/client'
import { getCurrentCard } from '@/utils/marlix/member'
import { listOf } from '@/utils/requests/oddAnswers'
import { Refusal } from '@/utils/requests/tellFailure'
import { CHANNEL, fetchProducts, fetchTicket, fetchTicketCommon, memberCard } from '../api'
import type { TicketQuery } from '../api'
import { withNumbers } from '../numbers'
import type {
  DailyTicket,
  SeatArea,
  SpecPrices,
  TicketResponse,
  TicketCoupon,
  TicketProduct,
  TicketOrderRequest,
  TimeSlot,
} from '../types'
import type { Period } from './days'
import { readProduct } from './product'
import type { TicketOnSale } from './product'

/** The requests that the order form sends to the vendor. */

const channel = { channel: CHANNEL, clientChannel: CHANNEL }

/** Returns the data of a ticket service response. Throws a `Refusal` if the service refuses or sends nothing. */
export function read<T>(response: TicketResponse<T> | null): T | null | undefined {
  const { resultCode, resultInfo, resultMessage, msg }: Partial<TicketResponse<T>> = response ?? {}
  if (Number(resultCode) !== 0) throw new Refusal(resultMessage || msg || '')
  return withNumbers(resultInfo)
}

export async function fetchTicketOnSale(query: TicketQuery): Promise<TicketOnSale> {
  const { productCode, scenicSpotCode } = query
  const [detail, listed, common] = await Promise.all([
    fetchTicket(query),
    fetchProducts({ goodsCode: productCode, scenicSpotCode, goodsCategory: '' }),
    fetchTicketCommon(productCode),
  ])
  return readProduct(detail, listed, common)
}

/**
 * Loads the prices and stock for the days of a period. Empty if the period ends before it begins, which happens if
 * nothing can be booked yet.
 */
export async function fetchDays({ detail }: TicketOnSale, [beginDate, endDate]: Period): Promise<DailyTicket[]> {
  if (beginDate > endDate) return []
  const { appid, componentAppid, hotelCode, hotelGroupCode } = config
  const { goodsCode, ticketCode } = detail
  const response = await mxPost<TicketResponse<DailyTicket[]>>('/api/hotel/queryTicketDaily.json', {
    beginDate,
    endDate,
    currentPage: 1,
    pageSize: 60,
    goodsCode,
    productCode: goodsCode,
    ticketCode,
    appid,
    componentAppid,
    hotelCode,
    hotelGroupCode,
    ...channel,
    ...memberCard(),
  })
  return listOf(read(response))
}

export async function fetchSlots({ rules }: TicketOnSale, occDate: string): Promise<TimeSlot[]> {
  const response = await mxPost<TicketResponse<TimeSlot[]>>('/api/hotel/queryTicketTimeFrame.json', {
    hotelGroupCode: config.hotelGroupCode,
    ticketGoodsCode: rules.ticketGoodsCode,
    occDate,
    channel: CHANNEL,
  })
  return listOf(read(response))
}

/** Loads the seat areas of a slot. Empty if the vendor refuses; the visitor is then told why. */
export async function fetchSeatAreas(
  goodsCode: string | undefined,
  { date, slot }: { date: string; slot: string },
): Promise<SeatArea[]> {
  const response = await mxRelay<TicketResponse<SeatArea[]> | null>(
    { interfaceFrom: 'MX', interfaceMethod: '/MxTicket/querySeatAreaList' },
    { goodsCode, timeFrameCode: slot, rsvDate: date },
  )
  try {
    return listOf(read(response))
  } catch (refusal) {
    const { message } = refusal as Refusal
    if (message) jAlert3(message)
    return []
  }
}

/** The products that share one order form, as they are sold on a day. */
export async function fetchDayProducts({ detail }: TicketOnSale, occDate: string): Promise<TicketProduct[]> {
  const { goodsCode, category } = detail
  const products = await fetchProducts({ occDate, goodsCode, goodsCategory: category, ticketType: '' })
  // Without its code, a product can't be ordered.
  return products.filter(({ productCode }) => productCode)
}

export async function fetchSpecPrices({ detail }: TicketOnSale, date: string): Promise<SpecPrices> {
  const response = await mxPost<TicketResponse<SpecPrices>>('/api/hotel/querySpecTicketDailyPriceList.json', {
    hotelGroupCode: config.hotelGroupCode,
    channel: CHANNEL,
    goodsCode: detail.ticketGoodsCode,
    beginDate: date,
    endDate: date,
    currentDate: destinationDate(),
    ...memberCard(),
  })
  return read(response) ?? {}
}

/** Loads the member's coupons that an order for a day may take. */
export async function fetchTicketCoupons(
  { suitCoupon }: Pick<TicketOnSale, 'suitCoupon'>,
  { date, anyCard }: { date: string; anyCard: boolean },
): Promise<TicketCoupon[]> {
  const { memberId, mobile, cardNo } = useStore().mxUserInfo
  if (!memberId) return []
  const { hotelCode, hotelGroupCode } = config
  const response = await mxPost<{ retVal?: TicketCoupon[] | null } | null>('/api/member/findCouponByUseParam.json', {
    hotelGroupCode,
    hotelCode,
    suitChannel: 'TICKET',
    beginDate: date,
    endDate: addDays(date, 1),
    memberId,
    ownMobile: mobile,
    couponCodes: suitCoupon,
    ...(anyCard ? { number: 100 } : { number: 60, cardNo: getCurrentCard()?.cardNo ?? cardNo }),
  })
  return listOf(response?.retVal)
}

/** Places the order and resolves with its number. */
export const bookOrder = (request: TicketOrderRequest) => mxPost<string>('/api/hotel/bookOrder.json', request)

/** Loads public holidays within a year. */
export async function fetchHolidays(): Promise<string[]> {
  const { hotelGroupCode } = config
  const beginDate = destinationDate()
  const { result, retVal } = await mxPost<{ exactDate: string }[] | null>('/hotelapi/hotelHoliday/queryHolidayList', {
    beginDate,
    endDate: addDays(beginDate, 365),
    hotelGroupCode,
    unitCode: hotelGroupCode,
    __custom: true,
  })
  // These services report a success in `result`.
  return Number(result) === 0 ? listOf(retVal).map(({ exactDate }) => exactDate) : []
}
