import type {
  BookedTicket,
  TicketCoupon,
  TicketCredential,
  TicketOrder,
  TicketOrderLine,
  TicketOrderLineRequest,
  TicketOrderRequest,
  TicketVoucher,
} from '@/pages/scenicPKG/marlixTicket/api'
import { bookingStates, cancelConditions, paymentStates } from '@/utils/marlix/codes'
import { refuse } from '../server'
import { moment, type Ticket } from '../world'
import { discountOf } from './coupons'
import { findProduct } from './records'
import { findTicket, type Part } from './stock'

/** Builds the record of an order from the request. */

/** A line of a request, with its ticket. */
export interface Sale {
  line: TicketOrderLineRequest
  ticket: Ticket
  part: Part
}

export const cents = (yuan: number) => Math.round(yuan * 100)
export const sum = (numbers: number[]) => numbers.reduce((total, number) => total + number, 0)

export function readLine(line: TicketOrderLineRequest): Sale {
  const ticket = findTicket(line.productCode)
  const slot = line.timeFrameCode || line.timeSlot?.split(';')[0]
  if (ticket.slots && !ticket.slots.some(({ code }) => code === slot)) refuse('请选择游玩时间')
  if (ticket.seats && !(line.subAreaName && line.subAreaName in ticket.seats)) refuse('请选择座位区域')
  return { line, ticket, part: { slot: ticket.slots && slot, seats: line.subAreaName || undefined } }
}

/** The price of the lines, and the coupon's discount on it, in fen. */
function priceOf(sales: Sale[], coupon?: TicketCoupon): { full: number; off: number } {
  const full = sum(sales.map(({ line }) => cents(line.price) * line.quantity))
  return { full, off: coupon ? cents(discountOf(coupon, full / 100)) : 0 }
}

/** Returns a code of twelve digits. An order has a code for itself (`part` 0), and one for each ticket. */
const codeOf = (orderCode: string, part: number) => `${orderCode.replace(/\D/g, '').slice(-9)}${100 + part}`

const yearAfter = (date: string) => `${Number(date.slice(0, 4)) + 1}${date.slice(4)}`

export function writeOrder(
  mainOrderCode: string,
  request: TicketOrderRequest,
  sales: Sale[],
  coupon?: TicketCoupon,
): TicketOrder {
  const { occDate, hotelCode, linkName, linkMobile } = request
  const { full, off } = priceOf(sales, coupon)
  let codes = 0
  const voucher = (): TicketVoucher => {
    const code = codeOf(mainOrderCode, ++codes)
    return { ticketInnerNo: code, barcode: code, isUse: 'F', isCancel: 'F' }
  }

  const lines = sales.map(({ line, ticket, part }, index): TicketOrderLine => {
    const rsvSrcNo = `${mainOrderCode}-${index + 1}`
    const product = findProduct(line.productCode, occDate)
    const chosen = 'skuGroup' in product ? `${product.skuGroup}` : undefined
    const slot = ticket.slots?.find(({ code }) => code === part.slot)
    const credentials = (line.credentials ?? []).map(({ name, mobile, idCode, certificateNo }): TicketCredential => ({
      ...voucher(),
      id: `${index + 1}`,
      name,
      mobile,
      idCode,
      certificateNo,
      seatNumber: line.subAreaName,
    }))
    return {
      productCode: line.productCode,
      goodsCode: ticket.goodsCode,
      goodsName: ticket.name,
      skuMainGoodsName: chosen && ticket.name,
      skuDesc: chosen,
      ticketGenre: ticket.tour ? 'LINE' : 'TICKET',
      isRefundPart: ticket.cancelCondition === cancelConditions.NEVER ? 'F' : 'T',
      isOpenPoint: ticket.points ? 'T' : 'F',
      timeFrameDesc: slot && `${slot.name} ${slot.begins}-${slot.ends}`,
      startDate: occDate,
      endDate: ticket.period ? yearAfter(occDate) : occDate,
      quantity: line.quantity,
      returnNum: 0,
      alreadyCheckNum: 0,
      // The price paid for one ticket. All share the coupon's discount, so that refunds never exceed the payment.
      price: full ? Math.floor((cents(line.price) * (full - off)) / full) / 100 : 0,
      seatNumber: line.subAreaName,
      rsvSrcNo,
      orderCode: rsvSrcNo,
      credentials,
      detailList: credentials.length ? [] : Array.from({ length: line.quantity }, () => ({ ...voucher(), rsvSrcNo })),
    }
  })

  const { cancelCondition, cancelRules } = findProduct(sales[0]!.line.productCode, occDate)
  return {
    mainOrderCode,
    hotelCode,
    occDate,
    linkName,
    linkMobile,
    cancelCondition,
    cancelRules,
    assistCheckNo: codeOf(mainOrderCode, 0),
    createDatetime: moment(),
    ticketGenre: lines.at(-1)?.ticketGenre,
    totalPrice: (full - off) / 100,
    couponName: coupon?.couponName,
    couponValue: off / 100,
    paySta: paymentStates.UNPAID,
    sta: bookingStates.READY,
    commentSta: '0',
    payConfigType: 'WECHAT',
    sourceChannel: 'MX',
    ticketOrders: lines,
    ticketOrdersList: booked(lines, occDate),
  }
}

/** The products of an order, each once. */
function booked(lines: TicketOrderLine[], occDate: string): BookedTicket[] {
  const codes = [...new Set(lines.map(({ productCode }) => productCode))]
  return codes.map((productCode) => {
    const { cancelCondition, cancelPrehour, goodsCode, goodsName } = findProduct(productCode, occDate)
    const quantity = sum(lines.map((line) => (line.productCode === productCode ? line.quantity : 0)))
    return { productCode, goodsCode, goodsName, quantity, occDate, cancelCondition, cancelPrehour }
  })
}
