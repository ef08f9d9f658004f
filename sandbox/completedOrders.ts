import type { HotelOrder } from '@/pages/ai-customer/api'
import type { RoomOrder } from '@/pages/myPKG/invoice/api'
import { encrypted, features, page, refuse, state, type PageQuery, type Visitor } from './server'
import { day, findHotel, moment } from './world'

/** Stays at the operator's hotels that are over: here since before the visitor came. */

interface Completed {
  /** The visitor whose order it is. */
  owner: string
  status: number
  completeTime: string
  isInvoicing: 0 | 1
}
export type Stay = RoomOrder & HotelOrder & Completed

/** `orderId`: the vendor, who sells the rooms, knows the order by the same number. */
function stay(orderId: string, code: string, daysAgo: number, nights: number): Stay {
  const hotel = findHotel(code)!
  const amount = hotel.price * nights * 100
  return {
    owner: '1001',
    orderId,
    merchantId: `9${hotel.id}`,
    merchantName: hotel.name,
    hotelName: hotel.name,
    coverUrl: hotel.coverUrl,
    totalAmount: amount,
    paidAmount: amount,
    paidPrice: amount,
    orderType: 1,
    orderStatusName: '已完成',
    useStartTime: day(-daysAgo - nights),
    status: 23,
    completeTime: moment(-daysAgo, '12:00:00'),
    isInvoicing: 0,
  }
}

export const stays = state<Stay[]>('completedStays', () => [
  stay('MR20001008', '2006', 5, 1),
  stay('MR20001007', '2001', 28, 2),
])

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
