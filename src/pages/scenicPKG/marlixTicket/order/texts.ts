import { bookingStates, paymentStates } from '@/utils/marlix/codes'
import { textOf } from '@/utils/requests/oddAnswers'
import type { TicketOrder, TicketOrderLine, TicketVoucher } from '../types'

/** Texts and states of a ticket order. Its codes are the vendor's own; there is no text for unknown ones. */

const { UNCONFIRMED, READY, IN_USE, DONE, CANCELLING, CANCELLED, FAILED } = bookingStates

const states: Record<string, string> = {
  X: '已取消',
  O: '已核销',
  I: '核销中',
  C: '取消中',
  DC: '取消中',
  T: '取消失败',
  DT: '取消失败',
  DA: '审核通过',
  R: '待使用',
  F: '下单失败',
  W: '等待确认',
}

const payStates: Record<string, string> = {
  '-1': '支付异常',
  0: '未支付',
  1: '已支付，入账失败',
  2: '已支付',
  3: '支付失败',
  4: '等待退款',
  5: '已退款',
  6: '退款失败',
  7: '部分退款',
  9: '支付中',
}

/** The day that the tickets are for, as "YYYY-MM-DD". */
export const dayOf = ({ occDate }: Pick<TicketOrder, 'occDate'>): string => textOf(occDate).slice(0, 10)

export const orderStateText = ({ sta }: TicketOrder): string => states[sta] ?? ''
export const payStateText = ({ paySta }: TicketOrder): string => payStates[paySta] ?? ''

/** Whether the order is paid. Some of its tickets may have been refunded. */
export const isPaid = ({ paySta }: TicketOrder): boolean =>
  paySta === paymentStates.PAID || paySta === paymentStates.REFUNDED_IN_PART

const withoutPayment: string[] = [
  paymentStates.UNPAID,
  paymentStates.FAILED,
  paymentStates.PENDING,
  paymentStates.ERROR,
]
const withoutCodes: string[] = [CANCELLED, CANCELLING, UNCONFIRMED, FAILED]

/** Whether the order has codes for the gate. A paid one keeps them while a refund is pending, or if it has failed. */
export const hasCodes = ({ paySta, sta }: TicketOrder): boolean =>
  !withoutPayment.includes(paySta) && !withoutCodes.includes(sta)

/** Whether the order is waiting for its payment. */
export const isUnpaid = ({ paySta, sta }: TicketOrder): boolean => paySta === paymentStates.UNPAID && sta === READY

/**
 * Marks an order as cancelled if it was refunded, or if it is unpaid and has no time left to pay: the vendor may not have
 * cancelled it yet. `isBeingBooked`: the visitor has paid, but the vendor doesn't know it yet.
 */
export function cancelIfOver(order: TicketOrder, isBeingBooked: boolean): TicketOrder {
  const { paySta, sta, leftTimeSeconds } = order
  const isToPay = paySta === paymentStates.UNPAID || paySta === paymentStates.FAILED
  const isOverdue = isToPay && !isBeingBooked && !(Number(leftTimeSeconds) > 0)
  return (isOverdue || paySta === paymentStates.REFUNDED) && sta !== DONE ? { ...order, sta: CANCELLED } : order
}

/** Whether the order is a reservation that costs nothing. */
export const isFree = ({ totalPrice, couponValue }: TicketOrder): boolean => !Number(totalPrice) && !Number(couponValue)

/** The name that distinguishes a line of an order from the others. It isn't needed if all are for the same product. */
export const nameOf = ({ skuDesc, goodsName }: TicketOrderLine): string => skuDesc || goodsName
export const hasSeveral = ({ ticketOrders }: TicketOrder): boolean =>
  new Set(ticketOrders?.map(({ productCode }) => productCode)).size > 1

const lastLine = ({ ticketOrders }: TicketOrder) => ticketOrders?.[ticketOrders.length - 1]

/** Whether the order is for a route. Routes have no reviews. */
const isRoute = (order: TicketOrder) => (lastLine(order) ?? order).ticketGenre === 'LINE'

/** Whether the tickets are points cards. `undefined` if the vendor doesn't say. */
export function hasPoints(order: TicketOrder): boolean | undefined {
  const line = lastLine(order)
  return !line || line.isOpenPoint === 'F' ? false : line.isOpenPoint === 'T' || undefined
}

export interface OrderBand {
  text: string
  icon: 'time' | 'ticket' | 'cancelled' | 'review'
}

/** The text and icon at the top of an order. For an unpaid one, the time that is left follows the text. */
export function orderBand(order: TicketOrder): OrderBand | undefined {
  const { sta, paySta, commentSta } = order
  if (isUnpaid(order)) return { text: '待支付 剩余', icon: 'time' }
  if (isPaid(order) && sta === READY) return { text: '待使用', icon: 'ticket' }
  if (isPaid(order) && sta === IN_USE) return { text: '核销中', icon: 'ticket' }
  if (isPaid(order) && sta === UNCONFIRMED) return { text: '待确认', icon: 'time' }
  if (paySta === paymentStates.REFUNDING && sta === CANCELLING) return { text: '退款中', icon: 'time' }
  if (sta === CANCELLED) return { text: '已取消', icon: 'cancelled' }
  if (sta !== DONE) return undefined
  if (isRoute(order) || commentSta === '1') return { text: '已核销', icon: 'review' }
  return commentSta === '0' ? { text: '待评价', icon: 'review' } : undefined
}

export type OrderAction = 'refund' | 'cancelReservation' | 'pay' | 'review'

/** Returns what the visitor can do with an order now. */
export function orderAction(order: TicketOrder): OrderAction | undefined {
  const { sta, paySta, payConfigType, commentSta } = order
  if (isUnpaid(order)) return 'pay'
  if (payConfigType === 'DOUYIN') {
    if (paySta === paymentStates.PAID && sta === READY) return 'cancelReservation'
  } else if (isPaid(order) && (sta === READY || sta === UNCONFIRMED || sta === IN_USE)) {
    // A points card that has been used somewhere can't be refunded.
    const points = hasPoints(order)
    if (points === false || (points && sta !== IN_USE)) return 'refund'
  }
  if (isPaid(order) && sta === DONE && (!commentSta || commentSta === '0') && !isRoute(order)) return 'review'
  return undefined
}

const dotted = (date: unknown) => textOf(date).slice(0, 10).replace(/-/g, '.')

/** When a ticket can be used: "2025.05.01", or two days joined by "-". */
export function datesText({ startDate, endDate }: Pick<TicketOrderLine, 'startDate' | 'endDate'>): string {
  const [start, end] = [dotted(startDate), dotted(endDate)]
  return start && end && start !== end ? `${start}-${end}` : start || end
}

/** A product that was bought, for the top of the order. */
export interface TicketSummary {
  name: string
  quantity: number
  dates?: string
  time?: string | null
  seat?: string | null
}

export function summariesOf(order: TicketOrder): TicketSummary[] {
  const lines = order.ticketOrders ?? []
  const last = lastLine(order)
  if (last?.skuMainGoodsName) {
    const quantity = lines.reduce((sum, line) => sum + line.quantity, 0)
    return [{ name: last.skuMainGoodsName, quantity, dates: datesText(last) }]
  }
  const products = new Map<string, TicketSummary>()
  const add = (code: string, { quantity, ...texts }: TicketSummary) =>
    products.set(code, { ...texts, quantity: quantity + (products.get(code)?.quantity ?? 0) })
  for (const line of lines) {
    add(line.productCode, {
      name: [line.goodsName, line.skuDesc].filter(Boolean).join(' '),
      quantity: line.quantity,
      dates: datesText(line),
      time: line.timeFrameDesc,
      seat: line.credentials?.[0]?.seatNumber || line.seatNumber,
    })
  }
  if (!lines.length) {
    for (const { productCode, goodsName, quantity } of order.ticketOrdersList ?? []) {
      add(productCode, { name: goodsName, quantity })
    }
  }
  return [...products.values()]
}

/** A card with a code for the gate. */
export interface VoucherCard {
  name?: string
  /** The ticket's own code. */
  code: string
  state: '已使用' | '已取消' | '待使用'
  dates: string
}

/** The cards of a line: one for each holder, or else one for each ticket, or else one for all. */
export function voucherCards(line: TicketOrderLine, assistCheckNo: string): VoucherCard[] {
  const dates = datesText(line)
  const { credentials, detailList, ticketInnerNo, alreadyCheckNum, quantity, returnNum } = line
  const card = ({ name, isUse, isCancel }: TicketVoucher, code?: string | null): VoucherCard => ({
    name,
    code: code || assistCheckNo,
    state: isUse === 'T' ? '已使用' : isCancel === 'T' ? '已取消' : '待使用',
    dates,
  })
  if (credentials?.length) return credentials.map((one) => card(one, one.ticketInnerNo))
  if (detailList?.length) return detailList.map((one) => card(one, one.ticketInnerNo || one.barcode))
  const owned = quantity - (returnNum ?? 0)
  return [card({ isUse: owned && alreadyCheckNum === owned ? 'T' : 'F', isCancel: owned ? 'F' : 'T' }, ticketInnerNo)]
}
