import type { PlatformOrder } from '@/components/shop/orders'
import { destinationTime, monthsLater, serverNow } from '@/utils/dates'
import { isBeingBooked, mayBePaid } from '@/utils/payment'
import { isOverTime } from './useOrderActions'

/** What can be done with an order of the operator's shop, in each of its states. */

const TICKET = '1'
const VOUCHER = '3'
const HOTEL = '4'
const GOODS = '5'
const TOUR = '8'
export const kinds = { TICKET, VOUCHER, HOTEL, GOODS, TOUR } as const

export const actionNames = {
  review: '评价',
  track: '查看物流',
  refund: '退款',
  cancel: '取消订单',
  pay: '立即支付',
  withdraw: '取消退款',
  receive: '确认收货',
  use: '立即使用',
}
export type OrderAction = keyof typeof actionNames

export const isUnpaid = ({ status }: Pick<PlatformOrder, 'status'>): boolean => status === 1 || status === 4

/** The visitor has paid it, but the shop doesn't know yet. */
export const isInBooking = (order: PlatformOrder): boolean =>
  isUnpaid(order) && isBeingBooked(order.orderParent?.payParentNo ?? '')

/** The same, or they have been at the cashier in another app, which doesn't tell. */
export const isAwaited = (order: PlatformOrder): boolean =>
  isUnpaid(order) && mayBePaid(order.orderParent?.payParentNo ?? '')

/** The states in which each kind can be given back. */
const returnable: Partial<Record<string, readonly number[]>> = {
  [TICKET]: [11, 21],
  [VOUCHER]: [19],
  [HOTEL]: [13, 14],
  [GOODS]: [16, 17],
  [TOUR]: [19],
}

export const isRefundable = ({
  businessTypeId,
  status,
  returnSet,
  payStatus,
  orderProductAttribute,
}: PlatformOrder): boolean =>
  !isOverTime(orderProductAttribute?.returnableEndTime) &&
  [1, 2].includes(Number(returnSet)) &&
  Number(payStatus) !== 32 &&
  Boolean(returnable[businessTypeId]?.includes(status))

/** Its codes can be used. */
export const isReady = ({ businessTypeId, status }: PlatformOrder): boolean =>
  businessTypeId === TICKET ? status === 11 : status === 19

/** What the state itself asks for. */
function nextOf(order: PlatformOrder): OrderAction[] {
  if (isUnpaid(order)) return ['cancel', 'pay']
  if (order.status === 6) return ['withdraw']
  if (order.businessTypeId === GOODS && order.status === 17) return ['receive']
  // A study tour only has to be joined.
  return isReady(order) && order.businessTypeId !== TOUR ? ['use'] : []
}

/** In the order of the buttons on an order's card. Study tours are given back from their own page. */
export const actionsOf = (order: PlatformOrder): OrderAction[] => [
  ...(order.commentFlag ? (['review'] as const) : []),
  ...(order.logisticsNum ? (['track'] as const) : []),
  ...(order.businessTypeId !== TOUR && isRefundable(order) ? (['refund'] as const) : []),
  ...nextOf(order),
]

/** On the order's own page, which shows the codes, and has the review further up. */
export const barActionsOf = (order: PlatformOrder): OrderAction[] => [
  ...(order.logisticsNum ? (['track'] as const) : []),
  ...(isRefundable(order) ? (['refund'] as const) : []),
  ...nextOf(order).filter((action) => action !== 'use'),
]

/** The completed ones. */
const DONE = [12, 15, 18, 20]

/** Invoices are made out for half a year. */
export function canHaveInvoice({ isInvoicing, status, completeTime }: PlatformOrder): boolean {
  const end = monthsLater(destinationTime(completeTime), 6)
  return `${isInvoicing}` === '0' && DONE.includes(status) && serverNow() < end
}

/** When an unpaid order is given up, in ms: the back end does so within the last second. */
export const payDeadline = ({ createType, orderTime }: PlatformOrder): number =>
  destinationTime(orderTime) + (Number(createType) === 1 ? 3 : 29) * 60_000 + 1000
