import { isBelow } from '@/kit/nav'
import { useClose } from '@/kit/page'
import { withQuery } from '@/kit/query'
import type { Query } from '@/kit/query'
import { destinationTime } from '@/utils/dates'
import { isAmount, round } from '@/utils/filters'
import { listOf, textOf } from '@/utils/requests/oddAnswers'
import { bookingStates, groupStates, paymentStates, shopOrderStates } from './codes'

/** Orders of all kinds at the vendor, in the form that its cashier needs. Money is in yuan. */

export type VendorOrderType = 'room' | 'shop' | 'ticket' | 'pack'

type Amount = number | string | null

/** The fields that matter for paying, from the vendor's records of all types. */
export interface VendorOrderRecord {
  id?: string | number | null
  orderNo?: string | null
  crsNo?: string | null
  /** `mainOrderCode` is the number of a ticket order, `orderCode` that of a package. */
  mainOrderCode?: string | null
  orderCode?: string | null
  hotelCode?: string | null
  hotelGroupCode?: string | null
  /** See `paymentStates`. Some records have it in `payStatus`. */
  paySta?: string | number | null
  payStatus?: string | number | null
  /** See `bookingStates`. */
  sta?: string | null
  /** Shop orders have this instead of `sta`: see `shopOrderStates`. */
  orderStatus?: string | number | null
  /** The origin of a shop order; 15 and 16 stand for a group buy. */
  original?: string | number | null
  /** Shop orders have this once they are paid. */
  payTime?: string | null
  /** Shop orders can be paid for `payOvertime` minutes from `createDatetime`. */
  createDatetime?: string | null
  payOvertime?: number | null
  /** Shop orders: the vendor's time when it sent the response. */
  serverTime?: string | null
  /** Rooms can be paid for this many minutes from `createDatetime`. */
  prepayHoldTimeMax?: number | null
  /** The time left to pay for tickets and packages. */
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
  /** Packages: the part of `payRate` that was paid in the vendor's shop. */
  shopCodeValue?: Amount
  actualPrice?: Amount
  listShopOrderItem?: { goodsName: string }[] | null
  /** Tickets, by holder or by product. */
  ticketOrders?: OrderedTicket[] | null
  ticketOrdersList?: OrderedTicket[] | null
}

/** The state of a group buy, from the record of one of its buyers. */
export interface GroupState {
  /** See `groupStates`. */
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
  /** The number that the visitor sees. */
  number: string
  /** The number under which the order is paid. */
  payNumber: string
  hotelCode: string
  paid: boolean
  /** The order can't be paid any more: it was cancelled or refunded, or a payment is still being checked. */
  over: boolean
  /** The group buy has failed. The order can still be cancelled. */
  groupFailed: boolean
  /** When the time to pay ends, in ms. */
  deadline?: number
  /** Missing if the vendor doesn't send it. */
  total?: Amount
  discount?: Amount
  /** Missing if the vendor doesn't send it: the order isn't free. */
  due?: Amount
}

/** The sum of two amounts, or `undefined` if the first is unknown. */
const add = (a: Amount | undefined, b: Amount | undefined) =>
  isAmount(a) ? round(Number(a) + Number(b ?? 0), 2) : undefined

const firstAmount = (...amounts: (Amount | undefined)[]) => amounts.find(isAmount)

/** Whether a record holds an order: every order has a number of some kind. */
export const isOrder = ({ id, orderNo, crsNo, mainOrderCode, orderCode }: VendorOrderRecord): boolean =>
  Boolean(id || orderNo || crsNo || mainOrderCode || orderCode)

/** Whether a room, ticket or package is paid. */
export const isPaid = ({ paySta, payStatus }: Pick<VendorOrderRecord, 'paySta' | 'payStatus'>): boolean =>
  `${paySta}` === paymentStates.PAID || `${payStatus}` === paymentStates.PAID

const { ERROR, UNBOOKED, REFUNDING, REFUNDED, REFUND_FAILED, REFUNDED_IN_PART, ROOM_REFUNDED, PENDING } = paymentStates
/** The payment states that allow no payment. */
const overCodes = {
  ticket: [ERROR, UNBOOKED, REFUNDING, REFUNDED, REFUND_FAILED, REFUNDED_IN_PART, PENDING],
  pack: [REFUNDING, REFUNDED],
  room: [REFUNDING, REFUNDED],
  shop: [],
}

const isOver = (type: VendorOrderType, { paySta, sta, orderStatus }: VendorOrderRecord): boolean =>
  (overCodes[type] as string[]).includes(`${paySta}`) ||
  (type === 'shop'
    ? `${orderStatus}` !== shopOrderStates.UNPAID
    : sta === bookingStates.CANCELLED || (type === 'pack' && sta === bookingStates.FAILED))

/** Whether a group buy has failed, by its first entry and the vendor's time in ms. */
export const hasGroupFailed = (first: GroupState | undefined, now: number): boolean =>
  `${first?.state}` === groupStates.FAILED ||
  (`${first?.state}` === groupStates.OPEN && destinationTime(textOf(first?.groupEndTime)) <= now)

/** Returns the type of an order, or "room" if it is missing or unknown. */
export function orderTypeOf(text = ''): VendorOrderType {
  const type = text.toLowerCase()
  return type in overCodes ? (type as VendorOrderType) : 'room'
}

/**
 * Converts an order record for the cashier. `cashierQuery` is what the cashier was opened with, `now` the server's time
 * in ms, `group` the entries of the order's group buy.
 */
export function toPayable(
  type: VendorOrderType,
  record: VendorOrderRecord,
  cashierQuery: { orderNo: string; hotelCode: string },
  now: number,
  group?: readonly GroupState[] | null,
): PayableOrder {
  const { orderNo, crsNo, mainOrderCode, orderCode, createDatetime, payOvertime, leftTimeSeconds } = record
  const { rateSum, totalPrice, couponValue, payRate, actualPrice } = record
  const usual = {
    type,
    record,
    number: orderNo || crsNo || cashierQuery.orderNo,
    payNumber: cashierQuery.orderNo,
    hotelCode: cashierQuery.hotelCode,
    paid: type === 'shop' ? Boolean(record.payTime) : isPaid(record),
    over: isOver(type, record),
    groupFailed: hasGroupFailed(listOf(group)[0], destinationTime(textOf(record.serverTime)) || now),
    total: firstAmount(rateSum, totalPrice),
    discount: [record.concessionaryPrice, record.couponPrice, couponValue].find(Number),
    due: firstAmount(payRate, actualPrice),
  }
  // If the vendor sends no time limit, there is no deadline, and the order isn't cancelled automatically.
  const after = (start: number, ms: number, count: Amount | undefined) =>
    isAmount(count) ? start + Number(count) * ms : undefined
  const timed = { hotelCode: record.hotelCode || cashierQuery.hotelCode, deadline: after(now, 1000, leftTimeSeconds) }
  switch (type) {
    case 'shop':
      return {
        ...usual,
        payNumber: orderNo || crsNo || cashierQuery.orderNo,
        total: usual.total ?? add(record.goodsPrice, record.logisticsCost),
        deadline: after(destinationTime(createDatetime), 60_000, payOvertime),
      }
    // The records of tickets and packages hold the price after the coupon.
    case 'ticket':
      return {
        ...usual,
        ...timed,
        number: mainOrderCode || cashierQuery.orderNo,
        total: add(totalPrice, couponValue),
        due: firstAmount(payRate, totalPrice),
      }
    case 'pack':
      return {
        ...usual,
        ...timed,
        paid: usual.paid || ((isFree(record) || isPaidInShop(record)) && !usual.over),
        number: orderCode || cashierQuery.orderNo,
        total: add(rateSum, couponValue),
      }
    case 'room':
      return usual
  }
}

/** Whether an order of the vendor's shop is a group buy. */
export const isGroupBuy = ({ original }: Pick<VendorOrderRecord, 'original'>): boolean =>
  ['15', '16'].includes(`${original}`)

export const isOfGroup = ({ type, record }: PayableOrder): boolean => type === 'shop' && isGroupBuy(record)

/** Whether a room, ticket or package is paid, or a room or package cancelled. Not for shop orders. */
export const isPaidOrCancelled = ({ type, record }: PayableOrder): boolean =>
  isPaid(record) || (type !== 'ticket' && record.sta === bookingStates.CANCELLED)

/** Whether an order was cancelled before it was paid. */
export const isCancelled = ({ type, record, paid }: PayableOrder): boolean =>
  !paid &&
  (type === 'shop'
    ? ([shopOrderStates.CLOSED, shopOrderStates.CANCELLED] as string[]).includes(`${record.orderStatus}`)
    : record.sta === bookingStates.CANCELLED)

/** Whether a refund has been requested for a room or package. The money may have arrived already. */
export const isRefundRequested = ({ paySta }: VendorOrderRecord): boolean =>
  ([REFUNDING, REFUNDED, ROOM_REFUNDED] as string[]).includes(`${paySta}`)

/** Whether nothing is left to pay, perhaps because of a coupon. */
export const isFree = ({ rateSum, payRate }: VendorOrderRecord): boolean =>
  [rateSum, payRate].some((amount) => amount != null && amount !== '' && Number(amount) === 0)

/** Whether the vendor's shop has taken the whole price of a package. */
export const isPaidInShop = ({
  payRate,
  shopCodeValue,
}: Pick<VendorOrderRecord, 'payRate' | 'shopCodeValue'>): boolean =>
  isAmount(payRate) && Number(payRate) <= Number(shopCodeValue)

/** Whether the money can only come back by a refund. Free packages count as paid, but are simply cancelled. */
export const needsRefund = ({ type, record, paid }: PayableOrder): boolean =>
  paid && !(type === 'pack' && isFree(record))

/** The countdown on the screen reaches 00:00 within the last second. */
const LAST_SECOND_MS = 1000

/** Whether the time to pay is over. Includes rooms, for which the cashier has no countdown. */
export function isOverdue({ record, deadline }: PayableOrder, now: number): boolean {
  const { createDatetime, prepayHoldTimeMax } = record
  const end = prepayHoldTimeMax ? destinationTime(createDatetime ?? '') + prepayHoldTimeMax * 60_000 : deadline
  return end !== undefined && end <= now + LAST_SECOND_MS
}

/** The parameters with which an order's own page is opened. */
export interface OrderPlace {
  /** An unknown type is treated as a room. */
  type: string
  /** The id of a shop order. */
  id?: string | number | null
  orderNo: string
  hotelCode: string
}

type OrderPage = (order: OrderPlace) => [route: string, query: Query]

const orderPages: Record<string, OrderPage> = {
  shop: ({ id }) => ['/pages/shopPKG/marlix/order', { orderId: id }],
  ticket: ({ orderNo }) => [
    '/pages/scenicPKG/marlixTicket/ticketOrderInfo',
    { orderCode: orderNo, productType: 'ticket' },
  ],
  pack: ({ orderNo }) => ['/pages/scenicPKG/marlixTicket/packOrderDetail', { orderNo, productType: 'pack' }],
  room: ({ orderNo, hotelCode }) => ['/pages/hotelPKG/order/detail', { orderNo, hotelCode }],
} satisfies Record<VendorOrderType, OrderPage>

const orderPage = (order: OrderPlace) => (orderPages[order.type] ?? orderPages.room!)(order)

/** The URL of the order's own page. */
export const vendorOrderUrl = (order: OrderPlace): string => withQuery(...orderPage(order))

/** The vendor's cashier for an order, and the order's own page for afterwards, as options of `$jumpMp`. */
export const vendorCashier = (order: OrderPlace) => ({
  url: withQuery('/pages/pay/marlix', {
    orderNo: order.type === 'shop' ? order.id : order.orderNo,
    hotelCode: order.hotelCode || undefined,
    type: order.type,
  }),
  orderdUrl: vendorOrderUrl(order),
})

/** The URL of the page that refunds a paid order: a separate one for rooms and packages, else the order's own. */
export const vendorRefundUrl = (order: OrderPlace): string =>
  order.type === 'room' || order.type === 'pack'
    ? withQuery('/pages/hotelPKG/order/refund', { orderNo: order.orderNo, type: order.type })
    : vendorOrderUrl(order)

/** Closes this page and shows the order's own one, by going back to it if it is right below. */
export function useToOrder(): (order: OrderPlace) => Promise<void> {
  const close = useClose()
  return (order) => {
    const [route, query] = orderPage(order)
    const [key, number] = Object.entries(query)[0]!
    return close(isBelow(withQuery(route, { [key]: number })) ? undefined : withQuery(route, query))
  }
}
