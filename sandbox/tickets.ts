/*
 * Answers the vendor's queries about tickets: search, details, daily prices, time slots, seats,
 * usable coupons and holidays. Handlers about tickets find them by code or by filtering the shared
 * `tickets`, then pass them to a function of `tickets/records` that shapes the answer. `listed`
 * wraps a single result, while the search, the coupons and the holidays each have an envelope of
 * their own.
 */
import type {
  DailyTicket,
  SeatArea,
  SpecPrices,
  TicketResponse,
  TicketCommonDetail,
  TicketCoupon,
  TicketDetail,
  TicketListResponse,
  TicketProduct,
  TimeSlot,
} from '@/pages/scenicPKG/marlixTicket/api'
import { refuse, vendor, VendorResponse } from './server'
import { couponsFor, couponsOf } from './tickets/coupons'
import {
  commonRecord,
  dailyRecord,
  detailRecord,
  productRecord,
  seatRecords,
  slotRecords,
  specRecords,
} from './tickets/records'
import { findTicket, findTickets } from './tickets/stock'
import { day, days, holidays, tickets } from './world'

/** The vendor's tickets, with their prices, days and time slots. `ticketOrders.ts` has their orders. */

const listed = <T>(resultInfo: T): TicketResponse<T> => ({ resultCode: 0, resultInfo })

interface ProductQuery {
  occDate: string
  goodsCode?: string
  scenicCode?: string
  name?: string
  couponCode?: string
  currentPage?: number | string
  pageSize?: number | string
}

export default [
  vendor.get<{ ticket: TicketDetail }, { productCode: string }>('/api/hotel/queryTicketDetail.json', ({ params }) => ({
    ticket: detailRecord(findTicket(params.productCode)),
  })),
  vendor.get<TicketResponse<TicketCommonDetail>, { productCode: string }>(
    '/api/hotel/queryTicketDetailCommon.json',
    ({ params }) => listed(commonRecord(findTicket(params.productCode))),
  ),

  vendor.post<TicketListResponse<TicketProduct>, ProductQuery>('/api/hotel/listProducts.json', ({ params }) => {
    const { occDate, goodsCode, scenicCode, name, couponCode, currentPage = 1, pageSize = 20 } = params
    // A goods code narrows the choice first, and the other filters then apply to what it left. A
    // filter that is missing or empty lets every ticket pass. With a coupon code, tickets without
    // a price or with a `period` drop out, as `couponsFor` gives them no coupons.
    const found = (goodsCode ? findTickets(goodsCode) : tickets).filter(
      (ticket) =>
        (!scenicCode || ticket.scenicCode === scenicCode) &&
        (!name || ticket.name.includes(name)) &&
        (!couponCode || couponsFor(ticket).includes(couponCode)),
    )
    // Pages count from 1: page 2 with 20 to a page starts at index 20 and ends before 40. `Number`
    // is needed because both values may arrive as text. A page past the end gives an empty list.
    const first = (Number(currentPage) - 1) * Number(pageSize)
    // Records are built after the cut, so only the tickets of this page cost any work.
    const resultInfos = found.slice(first, first + Number(pageSize)).map((ticket) => productRecord(ticket, occDate))
    return { resultCode: 0, resultInfos }
  }),
  vendor.post<TicketResponse<TicketProduct[]>, { goodsCodes: string[]; occDate?: string }>(
    '/api/hotel/listProductByGoodsCode.json',
    ({ params }) =>
      listed(
        tickets
          .filter(({ goodsCode }) => params.goodsCodes.includes(goodsCode))
          .map((ticket) => productRecord(ticket, params.occDate)),
      ),
  ),

  vendor.post<
    TicketResponse<DailyTicket[]>,
    { goodsCode: string; beginDate: string; endDate: string; pageSize?: number }
  >('/api/hotel/queryTicketDaily.json', ({ params }) => {
    const ticket = findTicket(params.goodsCode)
    // The vendor returns all days of the period, whatever page size the caller requests.
    const last = params.endDate < day(90) ? params.endDate : day(90)
    // Together with `last` this trims the period to today at the earliest and `day(90)` at the
    // latest. A period that began last week therefore starts today. The dates are compared as
    // text, so they must share one format with leading zeros.
    const first = params.beginDate > day() ? params.beginDate : day()
    return listed(days(first, last).map((date) => dailyRecord(ticket, date)))
  }),
  vendor.post<TicketResponse<TimeSlot[]>, { ticketGoodsCode: string; occDate: string }>(
    '/api/hotel/queryTicketTimeFrame.json',
    ({ params }) => listed(slotRecords(findTicket(params.ticketGoodsCode), params.occDate)),
  ),
  vendor.post<TicketResponse<SpecPrices>, { goodsCode: string; beginDate: string }>(
    '/api/hotel/querySpecTicketDailyPriceList.json',
    ({ params }) => listed(specRecords(findTicket(params.goodsCode), params.beginDate)),
  ),
  vendor.relay<TicketResponse<SeatArea[]>, { goodsCode: string; rsvDate: string; timeFrameCode?: string }>(
    '/MxTicket/querySeatAreaList',
    ({ params }) => listed(seatRecords(findTicket(params.goodsCode), params.rsvDate, params.timeFrameCode)),
  ),

  vendor.post<{ retVal: TicketCoupon[] }, { memberId?: string; couponCodes?: string; beginDate: string }>(
    '/api/member/findCouponByUseParam.json',
    ({ params }) => {
      if (!params.memberId) refuse('请先登录')
      // The codes come as one text, such as "TK20,TK85". Without them the split gives a single
      // empty string, which equals no coupon code, so the answer is an empty list.
      const suitable = (params.couponCodes ?? '').split(',')
      // `couponsOf` has already dropped the used coupons. The end has a time after its date, and a
      // longer text with the same beginning counts as greater, so a coupon is still offered for
      // its last day.
      const retVal = couponsOf(params.memberId ?? '').filter(
        ({ couponCode, endDatetime }) => suitable.includes(couponCode) && (endDatetime ?? '') >= params.beginDate,
      )
      return { retVal }
    },
  ),

  vendor.post<null, { beginDate: string; endDate: string }>('/hotelapi/hotelHoliday/queryHolidayList', ({ params }) => {
    // `slice(5)` cuts off the year and its hyphen, because `holidays` is matched by month and day
    // alone. The same entries therefore apply in whichever year the period lies.
    const retVal = days(params.beginDate, params.endDate)
      .filter((date) => holidays.includes(date.slice(5)))
      .map((exactDate) => ({ exactDate }))
    // The answer is built whole here, with `result` and `retVal` at the top, so the declared
    // result type `null` doesn't describe it.
    return new VendorResponse({ result: 0, retVal })
  }),
]
