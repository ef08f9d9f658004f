import type { HotelOrder } from '@/pages/ai-customer/api'
import type { RoomOrder } from '@/pages/myPKG/invoice/api'
import { findRoomOrder } from './rooms/orders'
import { encrypted, features, page, refuse, state, type PageQuery, type Visitor } from './server'
import { findHotel } from './world'

/** Completed stays at the operator's hotels, from before the sandbox started. */

interface Completed {
  /** The visitor whose order it is. */
  owner: string
  status: number
  completeTime: string
  isInvoicing: 0 | 1
}
export type Stay = RoomOrder & HotelOrder & Completed

/** Converts a room order of the vendor, which sells the rooms. */
function stay(number: string): Stay {
  const { record, visitorId } = findRoomOrder(number)
  const hotel = findHotel(record.hotelCode)!
  const amount = Math.round(Number(record.payRate) * 100)
  return {
    owner: visitorId,
    orderId: record.crsNo,
    merchantId: `9${hotel.id}`,
    merchantName: hotel.name,
    hotelName: hotel.name,
    coverUrl: hotel.coverUrl,
    totalAmount: amount,
    paidAmount: amount,
    paidPrice: amount,
    orderType: 1,
    orderStatusName: '已完成',
    useStartTime: record.arr.slice(0, 10),
    status: 23,
    completeTime: record.dep,
    isInvoicing: 0,
  }
}

export const stays = state<Stay[]>('completedStays', () => ['MR20001008', 'MR20001007'].map(stay))

interface Wanted extends PageQuery {
  isInvoicing?: number
  startCompleteTime?: string
  endCompleteTime?: string
}

const wanted =
  ({ id }: Visitor, { isInvoicing, startCompleteTime = '', endCompleteTime = '9' }: Wanted, statuses: number[] = []) =>
  (order: Completed) =>
    order.owner === id &&
    (isInvoicing === undefined || order.isInvoicing === isInvoicing) &&
    (!statuses.length || statuses.includes(order.status)) &&
    order.completeTime >= startCompleteTime &&
    order.completeTime <= endCompleteTime

export default [
  features.post<{ records: Stay[]; total: number }, Wanted & { orderStatusList?: number[] }>(
    '/hotel/app-order/queryAppOrderList',
    ({ params, visitor }) => page(stays.value.filter(wanted(visitor, params, params.orderStatusList)), params),
  ),
  features.post<string, { id: string }>('/hotel/self-app-order/queryForDetail', ({ params, visitor }) => {
    const order = stays.value.find(({ orderId, owner }) => orderId === params.id && owner === visitor.id)
    return encrypted<Stay>(order ?? refuse('订单不存在'))
  }),
]
