import { config, mxGet, mxPost, mxRelay } from '@/utils/marlix/client'
import { cancelConditions } from '@/utils/marlix/codes'
import { listOf, textOf } from '@/utils/requests/oddAnswers'
import { withNumbers } from './numbers'
import type { Switch, TicketResponse, TicketOrder } from './types'

/** Requests about a ticket order that has been placed. */

/** A place that accepts points cards. */
export interface CheckPoint {
  stationName: string
  /** Points for one visit. */
  costPoint: number
  /** Further checks within this many minutes are free. */
  intervalTime: number
  maxUseNum: number
  checkNum?: number | null
  /** Points that were used here. */
  usePoint?: number | null
}

/** A points card: a ticket whose points are used up at several places. */
export interface PointCard {
  /** The code of the card's voucher in the order. */
  no: string
  /** "O", "F" and "E": used up or over. */
  sta: string
  ticketInnerNo: string
  point: number
  usePoint: number
  canCheckAndCheckedStationList: CheckPoint[]
}

/** Tickets that are refunded together. */
export interface ReturnedTickets {
  /** The number of their reservation, or else the identity number of their holder. */
  rsvSrcNo: string
  cancelNum: number
  barcodes: string[]
  ticketGuestList: { idNo: string; id: string | number }[]
}

export interface TicketReturnRequest {
  hotelGroupCode: string
  hotelCode: string | number
  otaChannel: string
  otaRsvNo: string
  ticketList: ReturnedTickets[]
  isRefundMoney: 'T'
}

/** Whether an order can have an invoice: the field `invoiceSta`. */
export const invoiceStates = { AVAILABLE: 'CI', ISSUED: 'HI', NONE: 'NI' } as const

export interface InvoiceState {
  invoiceSta?: string | null
  /** "1" not issued, "2" being issued, "3" issued. */
  invoiceStaV2?: string | null
}

export interface OrderInvoice {
  /** "1" plain, else a special VAT invoice. */
  invoiceType?: string | null
  /** In yuan. */
  invoiceAmount?: number | string | null
  invoiceTitle?: string | null
  taxPayerId?: string | null
  receiverEmail?: string | null
  receiverName?: string | null
  receiverMobile?: string | null
  receiverAddress?: string | null
  courierCompany?: string | null
  courierNumber?: string | null
}

export interface IssuedInvoice {
  orderInvoice?: OrderInvoice | null
  /** The electronic invoice as a PDF. */
  eiinvoicePdfUrl?: string | null
}

export async function fetchTicketOrder(orderCode: string): Promise<TicketOrder> {
  const { hotelCode, hotelGroupCode, componentAppid, appid } = config
  const order = await mxPost<TicketOrder>('/api/hotel/queryOrder.json', {
    hotelCode,
    orderCode,
    hotelGroupCode,
    componentAppid,
    appid,
  })
  // The vendor sends codes and numbers sometimes as numbers, sometimes as strings.
  return {
    ...order,
    paySta: `${order.paySta}`,
    commentSta: `${order.commentSta ?? ''}`,
    occDate: textOf(order.occDate),
    ticketOrders: listOf(order.ticketOrders).map((line) => ({
      ...line,
      quantity: Number(line.quantity) || 0,
      price: Number(line.price) || 0,
      returnNum: Number(line.returnNum) || 0,
      alreadyCheckNum: Number(line.alreadyCheckNum) || 0,
      credentials: listOf(line.credentials),
      detailList: listOf(line.detailList),
    })),
    ticketOrdersList: listOf(order.ticketOrdersList).map((one) => ({ ...one, quantity: Number(one.quantity) || 0 })),
  }
}

const optionNames = ['isShowBookingNotice', 'showPersonCode', 'showZYBCode', 'isOpenPartRefund'] as const

/** How the vendor wants orders to be shown. */
export type OrderOptions = Partial<Record<(typeof optionNames)[number], Switch>>

export async function fetchOrderOptions(): Promise<OrderOptions> {
  const { hotelCode, hotelGroupCode, appid, componentAppid } = config
  const options = await mxGet<{ code: string; value: Switch }[] | null>(
    '/api/cache/sysOptions/getMultiSysOptionCommonForHigh.json',
    { codes: optionNames.join(','), hotelCode, hotelGroupCode, appid, componentAppid, clientType: 'wechat_mini' },
  )
  return Object.fromEntries(listOf(options).map(({ code, value }) => [code, value]))
}

/** Loads the points cards in an order. Empty if it has other tickets. */
export async function fetchPointCards(orderCode: string): Promise<PointCard[]> {
  const { resultCode, resultInfo } = await mxRelay<TicketResponse<PointCard[]>>(
    { interfaceFrom: 'MX', interfaceMethod: 'MxTicket/queryTicketCanCheckAndCheckedStation', interfaceModule: '' },
    { mxRsvNo: orderCode, no: '' },
  )
  if (Number(resultCode) !== 0) throw new Error(`The vendor returned no points for ${orderCode}`)
  return withNumbers(listOf(resultInfo))
}

const invoiceQuery = (orderNo: string) => {
  const { hotelCode, hotelGroupCode } = config
  return { hotelCode, orderNo, orderType: 'MT', hotelGroupCode }
}

export const fetchInvoiceState = (orderNo: string) =>
  mxGet<InvoiceState>('/api/invoice/getOrderInvoiceSta.json', invoiceQuery(orderNo))

export const fetchInvoice = (orderNo: string) =>
  mxGet<IssuedInvoice>('/api/invoice/getInvoiceOrder.json', invoiceQuery(orderNo))

/** Cancels a whole order. `isAuto` is "F" if the visitor does so with the order's own button. */
export const cancelTicketOrder = (mainOrderCode: string, isAuto: 'F' | 'AF' = 'AF') =>
  mxGet('/api/hotel/cancelOrder.json', { mainOrderCode, isAuto })

/** Loads the vendor's question before a refund of `totalPrice`, which names the fee. '' if there is no fee. */
export async function fetchCancelQuestion(order: TicketOrder, totalPrice: number): Promise<string> {
  const response = await mxPost<{ resultMsg?: string | null } | null>('/api/hotel/cancelRuleRefund', {
    ruleType: order.cancelCondition || cancelConditions.ANYTIME,
    cancelRules: order.cancelRules,
    cancelPrehour: order.ticketOrdersList?.[0]?.cancelPrehour,
    reserveDatetime: textOf(order.occDate).slice(0, 10),
    totalPrice,
  })
  return response?.resultMsg || ''
}

/** Refunds some of an order's tickets. The response may be a refusal: check `resultCode`. */
export async function returnTickets(request: TicketReturnRequest): Promise<TicketResponse<unknown>> {
  const response = await mxPost<TicketResponse<unknown> | null>('/api/hotel/cancel/ticketOrderReturn.json', request)
  if (!response) throw new Error('The response to a refund of tickets is empty')
  return response
}
