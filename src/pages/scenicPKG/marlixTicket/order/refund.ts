import { destinationTime } from '@/utils/dates'
import { round } from '@/utils/filters'
import { cancelConditions } from '@/utils/marlix/codes'
import type { ReturnedTickets } from '../orderApi'
import { dayOf, isPaid, nameOf } from './texts'
import type { TicketOrder, TicketOrderLine, TicketVoucher } from '../types'

/** How a ticket order can be cancelled, and which of its tickets can be refunded for how much. */

/* ---------- how to cancel ---------- */

export type CancelWay =
  /** The visitor chooses the tickets to refund. */
  | { kind: 'choose' }
  /** The whole order is cancelled if the visitor agrees to this question. */
  | { kind: 'ask'; question: string }
  /** The order can no longer be cancelled. */
  | { kind: 'late'; shownAs: 'toast' | 'dialog' }
  | { kind: 'never' }

const HOUR_MS = 3_600_000

/** Whether the tickets themselves allow some of them to be refunded without the others. */
export const allowsParts = ({ ticketOrders }: TicketOrder): boolean =>
  ticketOrders?.[ticketOrders.length - 1]?.isRefundPart === 'T'

/** Applies the order's rule or its first product's, whichever allows more. `question` is the vendor's own. */
export function cancelWay(
  order: TicketOrder,
  { inParts, question, now }: { inParts: boolean; question: string; now: number },
): CancelWay {
  const { ANYTIME, NEVER, IN_TIME, BY_RULES, DEDUCTED } = cancelConditions
  const product = order.ticketOrdersList?.[0]
  const paid = isPaid(order)
  const either = (...rules: string[]) =>
    paid && [order.cancelCondition, product?.cancelCondition].some((rule) => rules.includes(rule ?? ''))
  const choose = inParts && allowsParts(order)
  const defaultQuestion = '是否需要取消订单并退款？'

  if (either(ANYTIME, BY_RULES) || order.cancelCondition === ANYTIME || order.cancelCondition === BY_RULES) {
    if (choose) return { kind: 'choose' }
    return { kind: 'ask', question: Number(order.totalPrice) > 0 ? question || defaultQuestion : '是否需要取消订单？' }
  }
  if (either(NEVER, DEDUCTED)) return { kind: 'late', shownAs: 'toast' }
  if (either(IN_TIME)) {
    const dayEnds = destinationTime(dayOf(order)) + 24 * HOUR_MS
    if (dayEnds - now < (product?.cancelPrehour ?? 0) * HOUR_MS) return { kind: 'late', shownAs: 'dialog' }
    return choose ? { kind: 'choose' } : { kind: 'ask', question: defaultQuestion }
  }
  return { kind: 'never' }
}

/* ---------- which tickets ---------- */

/** A ticket that can be refunded. */
export interface RefundableTicket {
  line: TicketOrderLine
  /** Its index among the holders and codes of the line. */
  place: number
  name: string
  idNo: string
  /** The holder's id in the order. */
  id: string | number
  price: number
  rsvSrcNo: string
  barcode: string
  ticketInnerNo: string
}

const refundable = ({ quantity, returnNum, alreadyCheckNum }: TicketOrderLine) =>
  Math.max(0, quantity - (returnNum ?? 0) - (alreadyCheckNum ?? 0))

export const refundableCount = ({ ticketOrders }: TicketOrder): number =>
  (ticketOrders ?? []).reduce((sum, line) => sum + refundable(line), 0)

/** How many tickets have been refunded. Used ones don't count. */
export const returnedCount = ({ ticketOrders }: TicketOrder): number =>
  (ticketOrders ?? []).reduce((sum, { returnNum }) => sum + (returnNum ?? 0), 0)

/** Whether the tickets have named holders. */
export const isNamed = ({ ticketOrders }: TicketOrder): boolean =>
  (ticketOrders ?? []).some(({ credentials }) => credentials?.length)

function ticketsOf(line: TicketOrderLine): RefundableTicket[] {
  const { credentials, detailList, price } = line
  const tickets = detailList?.length
    ? detailList.map((one, place) => ({ ...one, place, holder: credentials?.[place] }))
    : (credentials ?? []).map((one, place) => ({ ...one, place, rsvSrcNo: line.rsvSrcNo, holder: one }))
  return tickets
    .filter(({ isUse, isCancel }) => isUse !== 'T' && isCancel !== 'T')
    .map(({ place, holder, rsvSrcNo, barcode, ticketInnerNo, certificateNo }) => ({
      line,
      place,
      price,
      name: holder?.name ?? '',
      idNo: holder?.certificateNo || certificateNo || '',
      id: holder?.id ?? '',
      rsvSrcNo: rsvSrcNo ?? '',
      barcode: barcode ?? '',
      ticketInnerNo: ticketInnerNo ?? '',
    }))
}

export const refundableTickets = ({ ticketOrders }: TicketOrder): RefundableTicket[] =>
  (ticketOrders ?? []).flatMap(ticketsOf)

/** Whether two tickets can only be refunded together. */
export function belongTogether(one: RefundableTicket, other: RefundableTicket, sourceChannel?: string | null): boolean {
  if (one === other) return true
  if (sourceChannel === 'ZYB') return Boolean(one.idNo) && one.idNo === other.idNo
  if (one.barcode || other.barcode) return one.barcode === other.barcode
  return Boolean(one.ticketInnerNo) && one.ticketInnerNo === other.ticketInnerNo
}

/** The tickets to refund, and the amount for them. */
export interface Refund {
  tickets: ReturnedTickets[]
  count: number
  /** In yuan. */
  amount: number
  /** How many of which products, in words: "成人票×2、儿童票×1". */
  goods: string
}

const quantityOf = ({ ticketOrders }: TicketOrder) =>
  (ticketOrders ?? []).reduce((sum, { quantity }) => sum + quantity, 0)

const sum = (prices: number[]) =>
  round(
    prices.reduce((all, price) => all + price, 0),
    2,
  )

/**
 * The amount to refund for some tickets; `lines` has the line of each ticket. For all tickets of the order, the amount
 * is what was paid: a coupon's discount isn't refunded, but the fen that rounded prices lack are. For fewer tickets, it
 * is the sum of their prices, but never more than what is left of the payment.
 */
function amountOf(lines: TicketOrderLine[], order: TicketOrder): number {
  const paid = Number(order.totalPrice)
  const returned = sum((order.ticketOrders ?? []).map(({ returnNum, price }) => (returnNum ?? 0) * price))
  if (lines.length === quantityOf(order)) return paid
  return Math.max(0, Math.min(sum(lines.map(({ price }) => price)), round(paid - returned, 2)))
}

/** The amount for all tickets that can still be refunded. */
export const refundableAmount = (order: TicketOrder): number =>
  amountOf(
    (order.ticketOrders ?? []).flatMap((line) => Array.from({ length: refundable(line) }, () => line)),
    order,
  )

function goodsOf(lines: TicketOrderLine[]): string {
  const names = lines.map(nameOf)
  return [...new Set(names)].map((name) => `${name}×${names.filter((one) => one === name).length}`).join('、')
}

const refundFor = (tickets: ReturnedTickets[], lines: TicketOrderLine[], order: TicketOrder): Refund => ({
  tickets,
  count: lines.length,
  amount: amountOf(lines, order),
  goods: goodsOf(lines),
})

const groupKey = ({ rsvSrcNo, idNo }: RefundableTicket) => rsvSrcNo || idNo

function group(tickets: readonly RefundableTicket[], named: boolean): ReturnedTickets[] {
  const groups = new Map<string, ReturnedTickets>()
  for (const ticket of tickets) {
    const { idNo, id, barcode } = ticket
    const key = groupKey(ticket)
    const found = groups.get(key) ?? { rsvSrcNo: key, cancelNum: 0, barcodes: [], ticketGuestList: [] }
    found.cancelNum++
    if (barcode) found.barcodes.push(barcode)
    if (named && idNo) found.ticketGuestList.push({ idNo, id })
    groups.set(key, found)
  }
  return [...groups.values()]
}

/** The refund of the chosen holders' tickets. */
export const refundOf = (chosen: readonly RefundableTicket[], order: TicketOrder): Refund =>
  refundFor(
    group(chosen, true),
    chosen.map(({ line }) => line),
    order,
  )

/** The refund of `count` tickets without names: from the last line to the first, as many from each as it has. */
export function refundSome(count: number, order: TicketOrder): Refund {
  const chosen: RefundableTicket[] = []
  const uncoded: ReturnedTickets[] = []
  const lines: TicketOrderLine[] = []
  for (const line of [...(order.ticketOrders ?? [])].reverse()) {
    const open = ticketsOf(line)
    const most = open.length ? Math.min(open.length, refundable(line)) : refundable(line)
    const taken = Math.min(most, count - lines.length)
    if (taken <= 0) continue
    lines.push(...Array.from({ length: taken }, () => line))
    const isZyb = order.sourceChannel === 'ZYB'
    if (open.length && !isZyb) chosen.push(...open.slice(-taken))
    else {
      const rsvSrcNo = (!isZyb && line.rsvSrcNo) || line.orderCode || ''
      uncoded.push({ rsvSrcNo, cancelNum: taken, barcodes: [], ticketGuestList: [] })
    }
  }
  return refundFor([...uncoded, ...group(chosen, false)], lines, order)
}

/** Whether a refund covers all tickets of the order. Then the order itself is cancelled. */
export const isWhole = ({ count }: Refund, order: TicketOrder): boolean => count > 0 && count === quantityOf(order)

/** Marks the tickets of a refund as cancelled, for the time until the order has been reloaded. */
export function withReturned(order: TicketOrder, { tickets }: Refund): TicketOrder {
  const groups = tickets.map((group) => ({ ...group }))
  /** Several tickets may share a code: only as many of them are cancelled as were refunded. */
  function isReturned(ticket: RefundableTicket): boolean {
    const found = groups.find(
      ({ rsvSrcNo, cancelNum, barcodes, ticketGuestList }) =>
        cancelNum > 0 &&
        rsvSrcNo === groupKey(ticket) &&
        (ticket.barcode ? barcodes.includes(ticket.barcode) : ticketGuestList.some(({ idNo }) => idNo === ticket.idNo)),
    )
    if (found) found.cancelNum--
    return Boolean(found)
  }
  const ticketOrders = order.ticketOrders?.map((line) => {
    const places = ticketsOf(line).flatMap((ticket) => (isReturned(ticket) ? ticket.place : []))
    const mark = <T extends TicketVoucher>(one: T, place: number): T =>
      places.includes(place) ? { ...one, isCancel: 'T' } : one
    return { ...line, credentials: line.credentials?.map(mark), detailList: line.detailList?.map(mark) }
  })
  return { ...order, ticketOrders }
}
