import { orderStates } from '@/components/shop/orderDictionary'
import type { PlatformOrder } from '@/components/shop/orders'
import { SUCCESS } from '@/utils/requests/http'
import type { Envelope } from '@/utils/requests/http'

const { REFUND_REQUESTED, REFUNDING, REFUNDED } = orderStates
const refundedStates: readonly number[] = [REFUND_REQUESTED, REFUNDING, REFUNDED]

/** Whether a refund was requested, is under way or is done. */
export const hasRefund = ({ status }: Pick<PlatformOrder, 'status'>): boolean => refundedStates.includes(status)

/** Returns a message if the back end has no such order. */
export const whyNoRefund = (error: unknown): string | undefined =>
  (error as Partial<Envelope<unknown>> | undefined)?.errorCode === SUCCESS ? '此订单无法退款' : undefined
