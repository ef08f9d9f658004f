import type {
  TicketOrder,
  TicketOrderLine,
  TicketOrderRequest,
  TicketVoucher,
} from '@/pages/scenicPKG/marlixTicket/api'
import type { OrderInvoice } from '@/pages/scenicPKG/marlixTicket/orderApi'
import { bookingStates, paymentStates } from '@/utils/marlix/codes'
import { refuse, state, type Visitor } from '../server'
import { daysAhead } from '../world'
import { couponsFor, couponsOf, returnCoupon, useCoupon } from './coupons'
import { cents, readLine, sum, writeOrder, type Sale } from './orderRecord'
import { ordersOfBefore } from './ordersOfBefore'
import { findProduct } from './records'
import { returnTickets, takeTickets } from './stock'

/** Ticket orders: booked, paid in time or cancelled, used at the gate or refunded, in whole or in part. */

const TO_PAY_MS = 15 * 60_000

export interface StoredOrder {
  record: TicketOrder
  visitorId: string
  sales: Sale[]
  couponNo?: string
  /** When the time to pay ends, in ms. */
  payUntil: number
  /** Payments, and refunds as negative numbers, in yuan. */
  money: number[]
  /** When the money of a cancelled order is returned, in ms. */
  refundedAt?: number
  /** The places at which points cards were used. */
  visits?: { code: string; place: string }[]
  invoice?: OrderInvoice & { askedAt: number }
}

const orders = state<StoredOrder[]>('ticketOrders', ordersOfBefore)

function checkSale({ line, ticket }: Sale, date: string): void {
  const [earliest, latest] = ticket.ahead ?? [0, 90]
  const [first, last] = ticket.onSale ?? [0, 0]
  if (!(line.quantity > 0)) refuse('请选择购买数量')
  if (first > 0 || last < 0) refuse('该产品不在销售期')
  if (!(daysAhead(date) >= earliest && daysAhead(date) <= latest)) refuse('该日期不可预订')
  if (cents(findProduct(line.productCode, date).realPrice) !== cents(line.price)) refuse('价格有变动，请重新下单')
  const holders = line.credentials ?? []
  if (ticket.realName && (holders.length !== line.quantity || holders.some(({ certificateNo }) => !certificateNo))) {
    refuse('门票数和持票人数不一致')
  }
}

function checkOrder(sales: Sale[], { linkName, linkMobile, certificateNo }: TicketOrderRequest): void {
  const first = sales[0] ?? refuse('请选择购买数量')
  if (!linkName || !/^1\d{10}$/.test(linkMobile)) refuse('请填写联系人姓名和手机号')
  if (!certificateNo && sales.some(({ ticket }) => ticket.needsIdNo)) refuse('请填写联系人证件号')
  const [least, most] = first.ticket.perOrder ?? [1, 999]
  const count = sum(sales.map(({ line }) => line.quantity))
  if (count < least) refuse(`同一订单最少购买${least}张`)
  if (count > most) refuse(`同一订单最多购买${most}张`)
  const idNos = sales.flatMap(({ line }) => (line.credentials ?? []).map((holder) => holder.certificateNo))
  if (new Set(idNos).size < idNos.length) refuse('同一证件号只能购买一张票')
}

const putBack = (sales: Sale[], date: string) =>
  sales.forEach(({ ticket, line, part }) => returnTickets(ticket, date, line.quantity, part))

/** Places an order and returns its number. Refuses if any part isn't available, and then takes nothing. */
export function book(request: TicketOrderRequest, visitor: Visitor): string {
  const { occDate, couponNo } = request
  const memberId = visitor.member?.memberId ?? refuse('请先登录会员账号')
  const sales = request.ticketOrders.map(readLine)
  for (const sale of sales) checkSale(sale, occDate)
  checkOrder(sales, request)

  const coupon = couponNo
    ? (couponsOf(memberId).find((one) => one.couponNo === couponNo) ?? refuse('优惠券不可使用'))
    : undefined
  if (coupon && !sales.every(({ ticket }) => couponsFor(ticket).includes(coupon.couponCode))) refuse('优惠券不适用')
  const number = `MT${Date.now()}${orders.value.length}`
  const record = writeOrder(number, request, sales, coupon)

  const taken: Sale[] = []
  try {
    for (const sale of sales) {
      takeTickets(sale.ticket, occDate, sale.line.quantity, sale.part)
      taken.push(sale)
    }
  } catch (error) {
    putBack(taken, occDate)
    throw error
  }
  if (coupon) useCoupon(memberId, coupon.couponNo)
  // Orders that are free, or were paid in the shop, count as paid.
  if (!record.totalPrice || request.shopOrderNo) record.paySta = paymentStates.PAID
  orders.value.unshift({ record, sales, couponNo, visitorId: visitor.id, payUntil: Date.now() + TO_PAY_MS, money: [] })
  return number
}

/** Updates the order: its time to pay may have run out, or a refund may have gone through. */
function settle(order: StoredOrder): StoredOrder {
  const { record } = order
  if (record.paySta === paymentStates.UNPAID && record.sta === bookingStates.READY) {
    record.leftTimeSeconds = Math.max(0, Math.ceil((order.payUntil - Date.now()) / 1000))
    if (!record.leftTimeSeconds) close(order)
  }
  if (record.sta === bookingStates.CANCELLING && order.refundedAt && order.refundedAt <= Date.now()) {
    Object.assign(record, { sta: bookingStates.CANCELLED, paySta: paymentStates.REFUNDED })
  }
  return order
}

/** The orders of one visitor, or of all; the newest first. */
export const ordersOf = (visitor?: Visitor): StoredOrder[] =>
  orders.value.filter(({ visitorId }) => !visitor || visitorId === visitor.id).map(settle)

export function findOrder(code: string, visitor?: Visitor): StoredOrder {
  const found = orders.value.find(
    ({ record, visitorId }) => record.mainOrderCode === code && (!visitor || visitor.id === visitorId),
  )
  return settle(found ?? refuse('订单不存在'))
}

/** Finds an order by the code of one of its tickets, or by its own code for the gate. */
export function findByCode(code: string): StoredOrder {
  const found = orders.value.find(
    ({ record }) =>
      record.assistCheckNo === code ||
      record.ticketOrders?.flatMap(vouchersOf).some(({ ticketInnerNo }) => ticketInnerNo === code),
  )
  return settle(found ?? refuse('无效的票码'))
}

export function checkUnpaid({ record }: StoredOrder): void {
  if (record.sta === bookingStates.CANCELLED) refuse('订单已取消，无法支付')
  if (record.paySta !== paymentStates.UNPAID) refuse('订单已支付，请勿重复支付')
}

/** Books a payment. The vendor only accepts it for an unpaid order. */
export function pay(code: string): void {
  const order = findOrder(code)
  checkUnpaid(order)
  const { record, money } = order
  money.push(record.totalPrice)
  Object.assign(record, { paySta: paymentStates.PAID, leftTimeSeconds: null })
}

/** Closes an unpaid order. Its tickets are on sale again, and the visitor gets the coupon back. */
export function close({ record, sales, couponNo }: StoredOrder): void {
  Object.assign(record, { sta: bookingStates.CANCELLED, leftTimeSeconds: 0 })
  putBack(sales, record.occDate)
  if (couponNo) returnCoupon(couponNo)
}

export const vouchersOf = ({ credentials, detailList }: TicketOrderLine): TicketVoucher[] =>
  credentials?.length ? credentials : (detailList ?? [])

/** The tickets that can still be used or returned. */
export const openTickets = ({ ticketOrders }: TicketOrder) =>
  (ticketOrders ?? []).flatMap((line) =>
    vouchersOf(line)
      .filter(({ isUse, isCancel }) => isUse !== 'T' && isCancel !== 'T')
      .map((voucher) => ({ line, voucher })),
  )
