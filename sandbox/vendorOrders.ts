import type { MxOrdersPage, MxOrderSummary } from '@/utils/marlixOrders'
import { vendor, type Visitor } from './server'
import { ordersOf, type StoredOrder } from './tickets/orders'
import { findScenicArea } from './world'

/** The list of all that a member has ordered at the vendor, channel by channel. */

function ticketStatus({ sta, paySta, commentSta }: StoredOrder['record']): number {
  if (sta === 'X') return paySta === '5' ? 2 : 5
  if (sta === 'C') return 4
  if (sta === 'O') return commentSta === '1' ? 9 : 7
  if (paySta === '0') return 1
  return sta === 'I' ? 11 : 3
}

const ticketSummary = ({ record, sales }: StoredOrder): MxOrderSummary => ({
  channel: 'ticket',
  orderNo: record.mainOrderCode,
  orderStatus: ticketStatus(record),
  paySta: record.paySta,
  title: record.ticketOrdersList?.map(({ goodsName, quantity }) => `${goodsName}×${quantity}`).join('、') ?? '',
  link: findScenicArea(sales[0]!.ticket.scenicId)?.coverUrl ?? '',
  orderTimeStr: `使用日期 ${record.occDate}`,
  price: record.totalPrice,
  hotelCode: record.hotelCode,
  hotelGroupCode: 'VELMORA',
})

/** Each channel's orders, the newest first. */
const channels: Record<string, (visitor: Visitor) => MxOrderSummary[]> = {
  ticket: (visitor) => ordersOf(visitor).map(ticketSummary),
}

export default [
  vendor.get<
    MxOrdersPage,
    { channel: string; orderStatus?: string; firstResult?: number | string; pageSize?: number | string }
  >('/api/orderAggregation/orderList.json', ({ params, visitor }) => {
    const { channel, orderStatus, firstResult = 0, pageSize = 20 } = params
    const wanted = orderStatus ? `${orderStatus}`.split(',') : undefined
    const all = (channels[channel]?.(visitor) ?? []).filter(
      (order) => !wanted || wanted.includes(`${order.orderStatus}`),
    )
    const first = Number(firstResult)
    return { orderList: all.slice(first, first + Number(pageSize)), totalRows: all.length }
  }),
]
