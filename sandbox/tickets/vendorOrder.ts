import { bookingStates, mxOrderStates, paymentStates } from '@/utils/marlix/codes'
import type { MxOrderSummary } from '@/utils/marlix/orders'
import { refuse, type Visitor } from '../server'
import type { VendorOrder } from '../vendorOrders/vendorOrder'
import { findScenicArea } from '../world'
import { checkUnpaid, ordersOf, pay, type StoredOrder } from './orders'
import { cancel } from './refunds'

/** Ticket orders for the list of everything that the vendor sells. */

function statusOf({ sta, paySta, commentSta }: StoredOrder['record']): number {
  if (sta === bookingStates.CANCELLED)
    return paySta === paymentStates.REFUNDED ? mxOrderStates.REFUNDED : mxOrderStates.CANCELLED
  if (sta === bookingStates.CANCELLING) return mxOrderStates.REFUNDING
  if (sta === bookingStates.DONE) return commentSta === '1' ? mxOrderStates.DONE : mxOrderStates.TO_REVIEW
  if (paySta === paymentStates.UNPAID) return mxOrderStates.UNPAID
  return sta === bookingStates.IN_USE ? mxOrderStates.IN_USE : mxOrderStates.READY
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
  if (record.sta !== bookingStates.DONE || record.commentSta === '1') refuse('该订单不能评价')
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
