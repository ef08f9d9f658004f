import { doneStates, NOT_REFUNDABLE, orderStates, productKinds, unpaidStates } from '@/components/shop/orderDictionary'
import type { PlatformOrder } from '@/components/shop/orders'
import { isReturnable } from '@/components/shop/products'
import { destinationTime, monthsLater, serverNow } from '@/utils/dates'
import * as payment from '@/utils/orders/payment'
import { textOf } from '@/utils/requests/oddAnswers'
import { isOverTime } from './useOrderActions'

/** The actions that an order of the operator's shop allows, by its status. */

const { TICKET, VOUCHER, HOTEL, GOODS, TOUR } = productKinds
const { TICKET_READY, TICKET_EXPIRED, ROOM_PENDING, ROOM_READY, GOODS_PENDING, GOODS_SENT, VOUCHER_READY } = orderStates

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

export const isUnpaid = ({ status }: Pick<PlatformOrder, 'status'>): boolean => unpaidStates.includes(status)

/** The visitor has paid the order, but the shop doesn't know yet. */
export const isBeingBooked = (order: PlatformOrder): boolean =>
  isUnpaid(order) && payment.isBeingBooked(order.orderParent?.payParentNo ?? '')

/** The visitor has paid the order, or may have paid it at the cashier in another app, which doesn't report back. */
export const mayBePaid = (order: PlatformOrder): boolean =>
  isUnpaid(order) && payment.mayBePaid(order.orderParent?.payParentNo ?? '')

export const statusText = (order: PlatformOrder): string =>
  isBeingBooked(order) ? payment.BOOKING_STATE : textOf(order.orderStatusName)

/** The statuses in which each kind of order can be refunded. */
const returnable: Partial<Record<string, readonly number[]>> = {
  [TICKET]: [TICKET_READY, TICKET_EXPIRED],
  [VOUCHER]: [VOUCHER_READY],
  [HOTEL]: [ROOM_PENDING, ROOM_READY],
  [GOODS]: [GOODS_PENDING, GOODS_SENT],
  [TOUR]: [VOUCHER_READY],
}

export const isRefundable = ({
  businessTypeId,
  status,
  returnSet,
  payStatus,
  orderProductAttribute,
}: PlatformOrder): boolean =>
  !isOverTime(orderProductAttribute?.returnableEndTime) &&
  isReturnable({ returnSet }) &&
  Number(payStatus) !== NOT_REFUNDABLE &&
  Boolean(returnable[businessTypeId]?.includes(status))

/** The order's codes can be used. */
export const isReady = ({ businessTypeId, status }: PlatformOrder): boolean =>
  status === (businessTypeId === TICKET ? TICKET_READY : VOUCHER_READY)

/** The next steps for an order with this status. */
function nextOf(order: PlatformOrder): OrderAction[] {
  if (isUnpaid(order)) return isBeingBooked(order) ? [] : ['cancel', 'pay']
  if (order.status === orderStates.REFUND_REQUESTED) return ['withdraw']
  if (order.businessTypeId === GOODS && order.status === GOODS_SENT) return ['receive']
  // A study tour has no next step: its buyers only have to take part.
  return isReady(order) && order.businessTypeId !== TOUR ? ['use'] : []
}

/** The actions on an order's card, in the order of the buttons. Study tours are refunded from their own page. */
export const actionsOf = (order: PlatformOrder): OrderAction[] => [
  ...(order.commentFlag ? (['review'] as const) : []),
  ...(order.logisticsNum ? (['track'] as const) : []),
  ...(order.businessTypeId !== TOUR && isRefundable(order) ? (['refund'] as const) : []),
  ...nextOf(order),
]

/** The actions at the bottom of the order's own page. The codes and the review button are further up there. */
export const barActionsOf = (order: PlatformOrder): OrderAction[] => [
  ...(order.logisticsNum ? (['track'] as const) : []),
  ...(isRefundable(order) ? (['refund'] as const) : []),
  ...nextOf(order).filter((action) => action !== 'use'),
]

/** Invoices are available for six months. */
export function canHaveInvoice({ isInvoicing, status, completeTime }: PlatformOrder): boolean {
  const end = monthsLater(destinationTime(completeTime), 6)
  return `${isInvoicing}` === '0' && doneStates.includes(status) && serverNow() < end
}

/** When an unpaid order is cancelled, in ms. The back end does so within the last second. */
export const payDeadline = ({ createType, orderTime }: PlatformOrder): number =>
  destinationTime(orderTime) + (Number(createType) === 1 ? 3 : 29) * 60_000 + 1000
