import * as payment from '@/utils/orders/payment'
import { textOf } from '@/utils/requests/oddAnswers'
import { guideOrderStates, stateOf } from './records'
import type { GuideOrder } from './records'

/** Whether a visitor has paid their order of a guide, by the back end and by the phone's own notes. */

const isUnpaid = (order: GuideOrder) => stateOf(order) === guideOrderStates.UNPAID

/** The visitor has paid the order, but the back end doesn't know it yet. */
export const isBeingBooked = (order: GuideOrder): boolean => isUnpaid(order) && payment.isBeingBooked(order.payParentNo)

/** The visitor has paid the order, or may have paid it at the cashier in another app, which doesn't report back. */
export const mayBePaid = (order: GuideOrder): boolean => isUnpaid(order) && payment.mayBePaid(order.payParentNo)

/** The order was just paid. Its code is issued a moment later. */
export const isNew = (order: GuideOrder): boolean =>
  stateOf(order) === guideOrderStates.PAID && payment.isBeingBooked(order.payParentNo)

/** The order was cancelled while the visitor was paying. Only the back end's words say that it's cancelled. */
export const isPaidInVain = (order: GuideOrder): boolean =>
  textOf(order.statusName).includes('取消') && payment.isBeingBooked(order.payParentNo)

/** The visitor still has to pay the order. */
export const isToPay = (order: GuideOrder): boolean => isUnpaid(order) && !isBeingBooked(order)

export const statusText = (order: GuideOrder): string =>
  isBeingBooked(order) ? payment.BOOKING_STATE : textOf(order.statusName)
