import { orderStates, productKinds } from '@/components/shop/orderDictionary'
import type { PlatformOrder } from '@/components/shop/orders'
import { SUCCESS } from '@/utils/requests/http'
import type { Envelope } from '@/utils/requests/http'
import { DAY_MS, visitorNotes } from '@/utils/visitor/visitorNotes'

const { REFUND_REQUESTED, REFUNDING, REFUNDED } = orderStates
const refundedStates: readonly number[] = [REFUND_REQUESTED, REFUNDING, REFUNDED]

/** Whether a refund was requested, is under way or is done. */
export const hasRefund = ({ status }: Pick<PlatformOrder, 'status'>): boolean => refundedStates.includes(status)

const requested = visitorNotes<true>('requestedRefund', 30 * DAY_MS)
/** Notes on the phone that the visitor has requested a refund, or has withdrawn the request. */
export const noteRequest = (orderId: string, isRequested: boolean) => requested.write(orderId, isRequested || undefined)

/**
 * Whether the hotel has refused a booking, which is then refunded. The record looks the same if the visitor has
 * requested the refund, with the reason that they typed: only the phone's note tells the two apart.
 */
export const isRefusedByHotel = ({
  orderId,
  businessTypeId,
  status,
}: Pick<PlatformOrder, 'orderId' | 'businessTypeId' | 'status'>): boolean =>
  businessTypeId === productKinds.HOTEL && status === REFUNDING && !requested.read(orderId)

/** Returns a message if the back end has no such order. */
export const whyNoRefund = (error: unknown): string | undefined =>
  (error as Partial<Envelope<unknown>> | undefined)?.errorCode === SUCCESS ? '此订单无法退款' : undefined
