/*
 * Lists a visitor's vendor orders and cancels one by its number, leaving the work that differs by
 * kind to the orders themselves.
 */
import type { MxOrdersPage } from '@/utils/marlix/orders'
import { vendor } from './server'
import { findVendorOrder, vendorOrders } from './vendorOrders/kinds'

/** The calls for all orders at the vendor, whatever was ordered. `vendorOrders/kinds.ts` lists the kinds of orders. */

export default [
  vendor.get<
    MxOrdersPage,
    { channel: string; orderStatus?: string; firstResult?: number | string; pageSize?: number | string }
  >('/api/orderAggregation/orderList.json', ({ params, visitor }) => {
    const { channel, orderStatus, firstResult = 0, pageSize = 20 } = params
    // Several states can be asked for at once, joined by commas. They are compared as text, so
    // '1,2' matches a state of 1.
    const wanted = orderStatus ? `${orderStatus}`.split(',') : undefined
    const all = vendorOrders(visitor)
      .map(({ summary }) => summary)
      .filter(
        (order) => (!channel || order.channel === channel) && (!wanted || wanted.includes(`${order.orderStatus}`)),
      )
    // Paging values may come as text, where '20' + '20' would be '2020' instead of 40.
    const first = Number(firstResult)
    return { orderList: all.slice(first, first + Number(pageSize)), totalRows: all.length }
  }),
  /** Cancels rooms and packages. */
  vendor.post<null, { cancelOrderInfoRQ: { mxRsvNo: string } }>(
    '/api/hotel/product/cancelOrderNew.json',
    ({ params, visitor }) => {
      // Only the visitor's own orders are searched, and each kind brings its own `cancel`.
      findVendorOrder(params.cancelOrderInfoRQ.mxRsvNo, visitor).cancel()
      return null
    },
  ),
]
