import { isBeingBooked, mayBePaid } from '@/utils/orders/payment'
import { textOf } from '@/utils/requests/oddAnswers'
import { guideOrderStates, stateOf } from './records'
import type { GuideOrder } from './records'

/** Whether a visitor has paid their order of a guide, by the back end and by the phone's own notes. */

const isUnpaid = (order: GuideOrder) => stateOf(order) === guideOrderStates.UNPAID

/** The visitor has paid the order, but the back end doesn't know it yet. */
export const isInBooking = (order: GuideOrder): boolean => isUnpaid(order) && isBeingBooked(order.payParentNo)

/** The visitor has paid the order, or may have paid it at the cashier in another app, which doesn't report back. */
export const isAwaited = (order: GuideOrder): boolean => isUnpaid(order) && mayBePaid(order.payParentNo)

/** The visitor still has to pay the order. */
export const isToPay = (order: GuideOrder): boolean => isUnpaid(order) && !isInBooking(order)

export const statusText = (order: GuideOrder): string => (isInBooking(order) ? '支付确认中' : textOf(order.statusName))
