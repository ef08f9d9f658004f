import { destinationTime } from '@/utils/dates'
import { round } from '@/utils/filters'
import type { ReturnedTickets } from '../orderApi'
import { dayOf, isPaid, nameOf } from './texts'
import type { TicketOrder, TicketOrderLine } from '../types'

/** How a ticket order can be cancelled, and which of its tickets go back for how much. */

/* ---------- by which way ---------- */

export type CancelWay =
  /** The visitor chooses tickets. */
  | { kind: 'choose' }
  /** All of it, after this question. */
  | { kind: 'ask'; question: string }
  /** Not any more. */
  | { kind: 'late'; told: 'toast' | 'dialog' }
  | { kind: 'never' }

const HOUR_MS = 3_600_000

/** Whether some of the tickets can go back without the others, as far as it is up to them. */
export const allowsParts = ({ ticketOrders }: TicketOrder): boolean =>
  ticketOrders?.[ticketOrders.length - 1]?.isRefundPart === 'T'

/**
 * By the rule of the order and that of its first product; whichever allows more holds. `question` is the vendor's own.
 */
export function cancelWay(
  order: TicketOrder,
  { inParts, question, now }: { inParts: boolean; question: string; now: number },
): CancelWay {
  const product = order.ticketOrdersList?.[0]
  const paid = isPaid(order)
  const either = (...rules: string[]) =>
    paid && [order.cancelCondition, product?.cancelCondition].some((rule) => rules.includes(rule ?? ''))
  const choose = inParts && allowsParts(order)
  const asked = '是否需要取消订单并退款？'

  if (either('UL', 'CC_RULE') || ['UL', 'CC_RULE'].includes(order.cancelCondition ?? '')) {
    if (choose) return { kind: 'choose' }
    return { kind: 'ask', question: Number(order.totalPrice) > 0 ? question || asked : '是否需要取消订单？' }
  }
  if (either('NC', 'CC_UP')) return { kind: 'late', told: 'toast' }
  if (either('DT')) {
    const dayEnds = destinationTime(dayOf(order)) + 24 * HOUR_MS
    if (dayEnds - now < (product?.cancelPrehour ?? 0) * HOUR_MS) return { kind: 'late', told: 'dialog' }
    return choose ? { kind: 'choose' } : { kind: 'ask', question: asked }
  }
  return { kind: 'never' }
}

/* ---------- which tickets ---------- */

/** A ticket that can go back. */
export interface RefundableTicket {
  line: TicketOrderLine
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

/** Who bought them is known by name, ticket for ticket. */
export const isNamed = ({ ticketOrders }: TicketOrder): boolean =>
  (ticketOrders ?? []).some(({ credentials }) => credentials?.length)

function ticketsOf(line: TicketOrderLine): RefundableTicket[] {
  const { credentials, detailList, price } = line
  const tickets = detailList?.length
    ? detailList.map((one, index) => ({ ...one, holder: credentials?.[index] }))
    : (credentials ?? []).map((one) => ({ ...one, rsvSrcNo: line.rsvSrcNo, holder: one }))
  return tickets
    .filter(({ isUse, isCancel }) => isUse !== 'T' && isCancel !== 'T')
    .map(({ holder, rsvSrcNo, barcode, ticketInnerNo, certificateNo }) => ({
      line,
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

/** Whether two tickets can only go back together. */
export function belongTogether(one: RefundableTicket, other: RefundableTicket, sourceChannel?: string | null): boolean {
  if (one === other) return true
  if (sourceChannel === 'ZYB') return Boolean(one.idNo) && one.idNo === other.idNo
  if (one.barcode || other.barcode) return one.barcode === other.barcode
  return Boolean(one.ticketInnerNo) && one.ticketInnerNo === other.ticketInnerNo
}

/** What goes back, and what is paid for it. */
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
 * What one ticket of each of these lines brings back. All together it is what was paid, not what a coupon has taken off,
 * nor less by cents that no ticket has; and never more than what is left of that.
 */
function amountOf(lines: TicketOrderLine[], order: TicketOrder): number {
  const paid = Number(order.totalPrice)
  const returned = sum((order.ticketOrders ?? []).map(({ returnNum, price }) => (returnNum ?? 0) * price))
  if (lines.length === quantityOf(order)) return paid
  return Math.max(0, Math.min(sum(lines.map(({ price }) => price)), round(paid - returned, 2)))
}

/** What all tickets that can still go back are worth. */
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

function group(tickets: readonly RefundableTicket[], named: boolean): ReturnedTickets[] {
  const groups = new Map<string, ReturnedTickets>()
  for (const { rsvSrcNo, idNo, id, barcode } of tickets) {
    const key = rsvSrcNo || idNo
    const found = groups.get(key) ?? { rsvSrcNo: key, cancelNum: 0, barcodes: [], ticketGuestList: [] }
    found.cancelNum++
    if (barcode) found.barcodes.push(barcode)
    if (named && idNo) found.ticketGuestList.push({ idNo, id })
    groups.set(key, found)
  }
  return [...groups.values()]
}

/** The tickets of chosen holders. */
export const refundOf = (chosen: readonly RefundableTicket[], order: TicketOrder): Refund =>
  refundFor(
    group(chosen, true),
    chosen.map(({ line }) => line),
    order,
  )

/** So many tickets without names: from the last line to the first, each as many as it has. */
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

/** Nothing stays: then the order itself is cancelled. */
export const isWhole = ({ count }: Refund, order: TicketOrder): boolean => count > 0 && count === quantityOf(order)
