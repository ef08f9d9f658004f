import { isBelow } from '@/kit/nav'
import { useClose } from '@/kit/page'
import { withQuery } from '@/kit/query'
import type { Query } from '@/kit/query'
import { destinationTime } from '@/utils/dates'
import { isAmount, round } from '@/utils/filters'
import { listOf, textOf } from '@/utils/oddAnswers'

/** An order at the vendor as its cashier sees it, whatever was ordered. Money in yuan. */

export type VendorOrderType = 'room' | 'shop' | 'ticket' | 'pack'

type Amount = number | string | null

/** What the vendor's records of all types have in common, as far as paying goes. */
export interface VendorOrderRecord {
  id?: string | number | null
  orderNo?: string | null
  crsNo?: string | null
  /** The number of a ticket order, and that of a package. */
  mainOrderCode?: string | null
  orderCode?: string | null
  hotelCode?: string | null
  hotelGroupCode?: string | null
  /** "2": paid. */
  paySta?: string | number | null
  payStatus?: string | number | null
  /** "X": cancelled. Shop orders have `orderStatus` instead. */
  sta?: string | null
  orderStatus?: string | number | null
  /** How a shop order came about; 15 and 16 in a group. */
  original?: string | number | null
  /** Shop orders are paid once they have it. */
  payTime?: string | null
  /** Shop orders: so many minutes from here. */
  createDatetime?: string | null
  payOvertime?: number | null
  /** Shop orders: the vendor's time as it answers. */
  serverTime?: string | null
  /** Rooms: the same. */
  prepayHoldTimeMax?: number | null
  /** Tickets and packages. */
  leftTimeSeconds?: number | null
  channel?: string | null
  /** Rooms: where they were booked. */
  salesChannel?: string | null

  goodsPrice?: Amount
  logisticsCost?: Amount
  rateSum?: Amount
  totalPrice?: Amount
  /** In points. */
  totalCredit?: number | null
  concessionaryPrice?: Amount
  couponPrice?: Amount
  couponValue?: Amount
  payRate?: Amount
  actualPrice?: Amount
  listShopOrderItem?: { goodsName: string }[] | null
  /** Tickets, by holder or by product. */
  ticketOrders?: OrderedTicket[] | null
  ticketOrdersList?: OrderedTicket[] | null
}

/** What somebody's part in a group buy tells of the group. */
export interface GroupState {
  /** "1" open, "2" failed, "3" full. */
  state: string | number
  groupEndTime?: string | null
}

interface OrderedTicket {
  goodsName?: string | null
  goodsCode?: string | null
}

export interface PayableOrder {
  type: VendorOrderType
  record: VendorOrderRecord
  /** As the visitor sees it. */
  number: string
  /** Under which it is paid. */
  payNumber: string
  hotelCode: string
  paid: boolean
  /** There is nothing to pay any more: cancelled, given back, or a payment that is still being looked into. */
  over: boolean
  /** Its group has come to nothing. The order can still be cancelled. */
  groupFailed: boolean
  /** When the time for paying ends, in ms. */
  deadline?: number
  /** Nothing where the vendor doesn't tell it. */
  total?: Amount
  discount?: Amount
  due: Amount
}

/** Nothing where the first one isn't known. */
const add = (a: Amount | undefined, b: Amount | undefined) =>
  isAmount(a) ? round(Number(a) + Number(b ?? 0), 2) : undefined

const firstAmount = (...amounts: (Amount | undefined)[]) => amounts.find(isAmount)

/** Every order has a number of some kind. */
export const isOrder = ({ id, orderNo, crsNo, mainOrderCode, orderCode }: VendorOrderRecord): boolean =>
  Boolean(id || orderNo || crsNo || mainOrderCode || orderCode)

const isPaid = ({ paySta, payStatus }: VendorOrderRecord) => `${paySta}` === '2' || `${payStatus}` === '2'

/** Codes of `paySta` that allow no payment. "1" is a ticket that was paid but not booked, and an unpaid package. */
const overCodes = { ticket: ['-1', '1', '4', '5', '6', '7', '9'], pack: ['4', '5'], room: ['4', '5'], shop: [] }

const isOver = (type: VendorOrderType, { paySta, sta, orderStatus }: VendorOrderRecord): boolean =>
  (overCodes[type] as string[]).includes(`${paySta}`) ||
  (type === 'shop' ? `${orderStatus}` !== '1' : sta === 'X' || (type === 'pack' && sta === 'F'))

/** Whether a group buy has come to nothing, by its first entry and the vendor's time in ms. */
export const hasGroupFailed = (first: GroupState | undefined, now: number): boolean =>
  `${first?.state}` === '2' || (`${first?.state}` === '1' && destinationTime(textOf(first?.groupEndTime)) <= now)

/** Without a type it is a room. */
export function orderTypeOf(text = ''): VendorOrderType {
  const type = text.toLowerCase()
  return type in overCodes ? (type as VendorOrderType) : 'room'
}

/** `asked` is what the cashier was opened with, `now` the server's time in ms, `group` who is in the order's group. */
export function toPayable(
  type: VendorOrderType,
  record: VendorOrderRecord,
  asked: { orderNo: string; hotelCode: string },
  now: number,
  group?: readonly GroupState[] | null,
): PayableOrder {
  const { orderNo, crsNo, mainOrderCode, orderCode, createDatetime, payOvertime, leftTimeSeconds } = record
  const { rateSum, totalPrice, couponValue, payRate, actualPrice } = record
  const usual = {
    type,
    record,
    number: orderNo || crsNo || asked.orderNo,
    payNumber: asked.orderNo,
    hotelCode: asked.hotelCode,
    paid: type === 'shop' ? Boolean(record.payTime) : isPaid(record),
    over: isOver(type, record),
    groupFailed: hasGroupFailed(listOf(group)[0], destinationTime(textOf(record.serverTime)) || now),
    total: firstAmount(rateSum, totalPrice),
    discount: [record.concessionaryPrice, record.couponPrice, couponValue].find(Number),
    due: firstAmount(payRate, actualPrice) ?? 0,
  }
  // Nothing is cancelled for a time that the vendor hasn't set.
  const after = (start: number, ms: number, count: Amount | undefined) =>
    isAmount(count) ? start + Number(count) * ms : undefined
  const timed = { hotelCode: record.hotelCode || asked.hotelCode, deadline: after(now, 1000, leftTimeSeconds) }
  switch (type) {
    case 'shop':
      return {
        ...usual,
        payNumber: orderNo || crsNo || asked.orderNo,
        total: usual.total ?? add(record.goodsPrice, record.logisticsCost),
        deadline: after(destinationTime(createDatetime), 60_000, payOvertime),
      }
    // Both records hold the price as it is with the coupon.
    case 'ticket':
      return {
        ...usual,
        ...timed,
        number: mainOrderCode || asked.orderNo,
        total: add(totalPrice, couponValue),
        due: firstAmount(payRate, totalPrice) ?? 0,
      }
    case 'pack':
      return {
        ...usual,
        ...timed,
        paid: usual.paid || (isFree(record) && !['X', 'F'].includes(record.sta ?? '')),
        number: orderCode || asked.orderNo,
        total: add(rateSum, couponValue),
      }
    default:
      return usual
  }
}

/** Goods that are bought together with others. */
export const isOfGroup = ({ type, record }: PayableOrder): boolean =>
  type === 'shop' && ['15', '16'].includes(`${record.original}`)

/** Once paid, or cancelled, the order is past what the cashier can undo. */
export const isClosed = ({ type, record }: PayableOrder): boolean =>
  isPaid(record) || (type !== 'ticket' && record.sta === 'X')

/** The money for a room, or a package, has been asked back: it is awaited, or has arrived. */
export const isGivenBack = ({ paySta }: VendorOrderRecord): boolean => ['4', '5', '8'].includes(`${paySta}`)

/** Nothing is left to pay, perhaps thanks to a coupon. */
export const isFree = ({ rateSum, payRate }: VendorOrderRecord): boolean =>
  [rateSum, payRate].some((amount) => amount != null && amount !== '' && Number(amount) === 0)

/** The money can only come back by a refund. A package that cost nothing counts as paid, but is simply cancelled. */
export function needsRefund({ type, record }: PayableOrder): boolean {
  if (type === 'shop') return Boolean(record.payTime)
  return isPaid(record) && !(type === 'pack' && isFree(record))
}

/** The clock on the screen reaches 00:00 within the last second. */
const LAST_SECOND_MS = 1000

/** Whether the time for paying is over, also for rooms, for which the cashier doesn't count it. */
export function isOverdue({ record, deadline }: PayableOrder, now: number): boolean {
  const { createDatetime, prepayHoldTimeMax } = record
  const end = prepayHoldTimeMax ? destinationTime(createDatetime ?? '') + prepayHoldTimeMax * 60_000 : deadline
  return end !== undefined && end <= now + LAST_SECOND_MS
}

/** An order by what its own page is opened with. */
export interface OrderPlace {
  /** What is unknown is taken for a room. */
  type: string
  /** Shop orders go by it. */
  id?: string | number | null
  orderNo: string
  hotelCode: string
}

const orderPages: Record<string, (order: OrderPlace) => [route: string, query: Query]> = {
  shop: ({ id }) => ['/pages/shopPKG/marlix/order', { orderId: id }],
  ticket: ({ orderNo }) => [
    '/pages/scenicPKG/marlixTicket/ticketOrderInfo',
    { orderCode: orderNo, productType: 'ticket' },
  ],
  pack: ({ orderNo }) => ['/pages/scenicPKG/marlixTicket/packOrderDetail', { orderNo, productType: 'pack' }],
  room: ({ orderNo, hotelCode }) => ['/pages/hotelPKG/order/detail', { orderNo, hotelCode }],
}

const orderPage = (order: OrderPlace) => (orderPages[order.type] ?? orderPages.room!)(order)

/** The address of the order's own page. */
export const orderAddress = (order: OrderPlace): string => withQuery(...orderPage(order))

/** Where what has been paid is given back: for rooms on a page for it, else on the order's own. */
export const refundAddress = (order: OrderPlace): string =>
  order.type === 'room' || order.type === 'pack'
    ? withQuery('/pages/hotelPKG/order/refund', { orderNo: order.orderNo, type: order.type })
    : orderAddress(order)

/** Leads from this page to the order's own one: back to it where it lies right below. */
export function useToOrder(): (order: OrderPlace) => Promise<void> {
  const close = useClose()
  return (order) => {
    const [route, query] = orderPage(order)
    const [key, number] = Object.entries(query)[0]!
    return close(isBelow(withQuery(route, { [key]: number })) ? undefined : withQuery(route, query))
  }
}
