import type { PlatformOrder } from '@/components/shop/orders'
import type { BuiltOrder } from '@/pages/myPKG/order/api'
import { encrypted, features, page, refuse, web, type PageQuery } from './server'
import { asSent, cancelCheckout, checkoutOf, course, findOrder, ordersOf, settleFree, shopOrders } from './shop/orders'
import { findAccepted, place, type SentOrder } from './shop/placing'
import { moment } from './world'

/** The visitors' orders at the operator's shop. */

interface Wanted extends PageQuery {
  statusArray?: number[]
  isInvoicing?: number
  startCompleteTime?: string
  endCompleteTime?: string
}

const isWanted =
  ({ statusArray = [], isInvoicing, startCompleteTime = '', endCompleteTime }: Wanted) =>
  ({ status, completeTime, isInvoicing: invoiced }: PlatformOrder) =>
    (!statusArray.length || statusArray.includes(status)) &&
    (isInvoicing === undefined || invoiced === isInvoicing) &&
    (completeTime ?? '') >= startCompleteTime &&
    (!endCompleteTime || (completeTime ?? '9') <= endCompleteTime)

export default [
  features.post<string, SentOrder>('/order/order/placeOrder', ({ params, visitor }) => place(visitor, params)),
  features.post<BuiltOrder, { orderId: string }>('/order/query/queryAsynOrder', ({ params, visitor }) =>
    findAccepted(visitor, params.orderId),
  ),
  features.post<null, { parentId: string }>('/order/order/payBack', ({ params, visitor }) => {
    settleFree(visitor, params.parentId)
    return null
  }),

  features.post<{ records: PlatformOrder[]; total: number }, Wanted>(
    '/order/query/queryOrderListForClient',
    ({ params, visitor }) => {
      const orders = ordersOf(visitor).filter(isWanted(params))
      return page(orders.sort((a, b) => b.orderTime.localeCompare(a.orderTime)).map(asSent), params)
    },
  ),
  features.post<string, { orderId: string }>('/order/query/queryOrderForClient', ({ params, visitor }) =>
    encrypted<PlatformOrder>(asSent(findOrder(visitor, params.orderId))),
  ),
  features.post<PlatformOrder[], { parentId: string }>('/order/query/queryCartOrderList', ({ params, visitor }) =>
    checkoutOf(visitor, params.parentId).map(asSent),
  ),
  // The link in a text message contains "sms" and the order's number. It works without a session.
  features.post<PlatformOrder, { smsQueryToken: string }>('/order/query/queryOrderSms', ({ params }) => {
    const order = shopOrders.value.find(({ orderId }) => `sms${orderId}` === params.smsQueryToken)
    return asSent(order ?? refuse('链接已失效'))
  }),
  features.post<null, { parentId: string }>('/order/order/cancelOrder', ({ params, visitor }) => {
    cancelCheckout(visitor, params.parentId)
    return null
  }),
  features.post<null, { orderId: string }>('/order/order/confirmReceipt', ({ params, visitor }) => {
    const order = findOrder(visitor, params.orderId)
    if (order.status !== course[order.businessTypeId].ready) refuse('订单状态已变更，无法确认收货')
    Object.assign(order, {
      status: course[order.businessTypeId].done,
      completeTime: moment(),
      isInvoicing: 0,
      commentFlag: 1,
    })
    return null
  }),

  /** For tests: changes an order, as in `{ orderId, status: 17, logisticsNum: 'SF1' }`. */
  web.post<PlatformOrder, Partial<PlatformOrder> & { orderId: string }>('sandbox/shopOrder', ({ params }) => {
    const order = shopOrders.value.find(({ orderId }) => orderId === params.orderId) ?? refuse('订单不存在')
    return Object.assign(order, params)
  }),
]
