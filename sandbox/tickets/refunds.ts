import type { ReturnedTickets } from '@/pages/scenicPKG/marlixTicket/orderApi'
import { bookingStates, cancelConditions, paymentStates } from '@/utils/marlix/codes'
import { refuse } from '../server'
import { feeRate } from './cancelFee'
import { returnCoupon } from './coupons'
import { cents, sum } from './orderRecord'
import { close, openTickets, type StoredOrder } from './orders'
import { returnTickets } from './stock'

/** Cancelled orders and returned tickets. */

const { CANCELLING, CANCELLED, DONE } = bookingStates
const over: readonly string[] = [CANCELLING, CANCELLED, DONE]

/** How long the vendor reviews a refund before it returns the money. */
const REVIEW_MS = 20_000

/** The amount paid for the tickets that weren't returned, in fen. */
const leftCents = ({ money, record }: StoredOrder) =>
  cents(money[0] ?? 0) - sum((record.ticketOrders ?? []).map(({ returnNum, price }) => (returnNum ?? 0) * cents(price)))

/** Refunds the price of tickets, less the fee of the order's rule. */
function payBack({ money, record }: StoredOrder, value: number): void {
  money.push((Math.round((value * feeRate(record)) / 100) - value) / 100)
}

function startRefund(order: StoredOrder): void {
  const [sta, paySta] =
    order.record.totalPrice > 0 ? [CANCELLING, paymentStates.REFUNDING] : [CANCELLED, paymentStates.REFUNDED]
  Object.assign(order.record, { sta, paySta })
  order.refundedAt = Date.now() + REVIEW_MS
}

/** Marks tickets as returned, and puts them on sale again. */
function takeBack({ record, sales }: StoredOrder, tickets: ReturnType<typeof openTickets>): void {
  for (const { line, voucher } of tickets) {
    const { ticket, part } = sales[record.ticketOrders!.indexOf(line)]!
    line.returnNum = (line.returnNum ?? 0) + 1
    voucher.isCancel = 'T'
    returnTickets(ticket, record.occDate, 1, part)
  }
}

/** Cancels a whole order, for the fee of its rule. */
export function cancel(order: StoredOrder): void {
  const { record, couponNo } = order
  if (over.includes(record.sta)) refuse('订单状态已变化，无法取消')
  if (record.paySta === paymentStates.UNPAID) return close(order)
  const lines = record.ticketOrders ?? []
  if (record.cancelCondition === cancelConditions.NEVER) refuse('该订单不可取消')
  if (lines.some(({ alreadyCheckNum }) => alreadyCheckNum)) refuse('部分门票已核销，请选择要退的门票')
  payBack(order, leftCents(order))
  takeBack(order, openTickets(record))
  if (couponNo) returnCoupon(couponNo)
  startRefund(order)
}

/** Returns tickets. Refuses if one of them can't be returned. */
export function sendBack(order: StoredOrder, returned: ReturnedTickets[]): void {
  const { record } = order
  const lines = record.ticketOrders ?? []
  const open = openTickets(record)
  const chosen = returned.flatMap(({ rsvSrcNo, cancelNum, barcodes, ticketGuestList }) => {
    const idNos = ticketGuestList.map(({ idNo }) => idNo)
    const meant = open.filter(
      ({ line, voucher }) =>
        // For tickets without a reservation number, requests send their holder's identity number instead.
        (line.rsvSrcNo === rsvSrcNo || idNos.includes(rsvSrcNo)) &&
        (!barcodes.length || barcodes.includes(voucher.barcode ?? '')) &&
        (!idNos.length || idNos.includes(voucher.certificateNo ?? '')),
    )
    if (!(cancelNum > 0) || meant.length < cancelNum) refuse('超过可退数量，请刷新后重试')
    return meant.slice(-cancelNum)
  })
  if (!chosen.length || new Set(chosen).size < chosen.length) refuse('请选择要退的门票')

  const nothingOpen = chosen.length === open.length
  const allBack = nothingOpen && !lines.some(({ alreadyCheckNum }) => alreadyCheckNum)
  // The last refund includes the fen that are left from rounding the coupon's discount.
  payBack(order, allBack ? leftCents(order) : sum(chosen.map(({ line }) => cents(line.price))))
  takeBack(order, chosen)
  if (allBack) startRefund(order)
  else Object.assign(record, { paySta: paymentStates.REFUNDED_IN_PART, sta: nothingOpen ? DONE : record.sta })
}
