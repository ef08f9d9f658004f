import { fetchMxOrders } from '@/utils/marlix/orders'
import type { MxOrderSummary } from '@/utils/marlix/orders'
import { listOf } from '@/utils/requests/oddAnswers'
import type { PageQuery } from '@/utils/requests/usePagedList'

/** The order that a complaint is about, as the back end gets it. */
export interface ComplaintOrder {
  /** 0 a ticket order, 1 a hotel order. Always 0 for an order that the customer service has handed over. */
  dataType: 0 | 1
  data: {
    orderId?: string
    productName?: string
    /** The same as `dataType`. A string if the order comes from the customer service. */
    orderType?: string | number
    businessTypeId?: string
    /** In yuan for an order that was picked here, in fen for one from the customer service. */
    paidAmount?: string | number
  }
}

/** The order for which the form was opened. */
export function orderOfQuery(query: Record<string, string>): ComplaintOrder {
  const { orderId, productName, orderType, businessTypeId, paidPrice, paidAmount } = query
  const paid = orderType === '0' ? paidPrice : paidAmount
  return { dataType: 0, data: { orderId, productName, orderType, businessTypeId, paidAmount: paid } }
}

/** Loads the member's orders at the vendor: 0 tickets, 1 stays. */
export async function fetchOrders(type: 0 | 1, { firstResult, pageSize }: PageQuery) {
  const { orderList, totalRows } = await fetchMxOrders({ channel: type ? 'room' : 'ticket', firstResult, pageSize })
  return { datas: listOf<MxOrderSummary>(orderList), totalRows }
}

export const idOf = ({ orderId, orderNo }: MxOrderSummary): string => orderId || orderNo

export const pickedOrder = ({ orderNo, title, price }: MxOrderSummary, type: 0 | 1): ComplaintOrder => ({
  dataType: type,
  data: { orderId: orderNo, productName: title, orderType: type, paidAmount: price },
})
