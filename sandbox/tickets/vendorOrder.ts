import type { MxOrderSummary } from '@/utils/marlix/orders'
import { refuse, type Visitor } from '../server'
import type { VendorOrder } from '../vendorOrders/vendorOrder'
import { findScenicArea } from '../world'
import { checkUnpaid, ordersOf, pay, type StoredOrder } from './orders'
import { cancel } from './refunds'

/** Ticket orders for the list of everything that the vendor sells. */

function statusOf({ sta, paySta, commentSta }: StoredOrder['record']): number {
  if (sta === 'X') return paySta === '5' ? 2 : 5
  if (sta === 'C') return 4
  if (sta === 'O') return commentSta === '1' ? 9 : 7
  if (paySta === '0') return 1
  return sta === 'I' ? 11 : 3
}

const summaryOf = ({ record, sales }: StoredOrder): MxOrderSummary => ({
  channel: 'ticket',
  orderNo: record.mainOrderCode,
  orderStatus: statusOf(record),
  paySta: record.paySta,
  title: record.ticketOrdersList?.map(({ goodsName, quantity }) => `${goodsName}×${quantity}`).join('、') ?? '',
  link: findScenicArea(sales[0]!.ticket.scenicId)?.coverUrl ?? '',
  orderTimeStr: `使用日期 ${record.occDate}`,
  price: record.totalPrice,
  hotelCode: record.hotelCode,
  hotelGroupCode: 'VELMORA',
})

function review({ record }: StoredOrder): void {
  if (record.sta !== 'O' || record.commentSta === '1') refuse('该订单不能评价')
  record.commentSta = '1'
}

export const ticketOrders = (visitor?: Visitor): VendorOrder[] =>
  ordersOf(visitor).map((order) => ({
    summary: summaryOf(order),
    amount: order.record.totalPrice,
    checkUnpaid: () => checkUnpaid(order),
    pay: () => pay(order.record.mainOrderCode),
    cancel: () => cancel(order),
    review: () => review(order),
  }))
