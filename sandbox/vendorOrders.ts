import type { MxOrdersPage } from '@/utils/marlix/orders'
import { vendor } from './server'
import { findVendorOrder, vendorOrders } from './vendorOrders/kinds'

/** What members do with their orders at the vendor, whatever they ordered. Each kind joins in `vendorOrders/kinds.ts`. */

export default [
  vendor.get<
    MxOrdersPage,
    { channel: string; orderStatus?: string; firstResult?: number | string; pageSize?: number | string }
  >('/api/orderAggregation/orderList.json', ({ params, visitor }) => {
    const { channel, orderStatus, firstResult = 0, pageSize = 20 } = params
    const wanted = orderStatus ? `${orderStatus}`.split(',') : undefined
    const all = vendorOrders(visitor)
      .map(({ summary }) => summary)
      .filter(
        (order) => (!channel || order.channel === channel) && (!wanted || wanted.includes(`${order.orderStatus}`)),
      )
    const first = Number(firstResult)
    return { orderList: all.slice(first, first + Number(pageSize)), totalRows: all.length }
  }),
  /** Rooms and packages. */
  vendor.post<null, { cancelOrderInfoRQ: { mxRsvNo: string } }>(
    '/api/hotel/product/cancelOrderNew.json',
    ({ params, visitor }) => {
      findVendorOrder(params.cancelOrderInfoRQ.mxRsvNo, visitor).cancel()
      return null
    },
  ),
]
