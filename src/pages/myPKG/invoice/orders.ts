import type { InvoiceApplication, InvoiceOrder } from './api'

/** Stays are sold by a hotel's merchant, everything else by a shop. */
const sellerOf = (order: InvoiceOrder, isHotel: boolean) => (isHotel ? order.merchantId : order.saleSubMerchantId)

/** Whether an order can join the chosen ones: an invoice is made out by one seller. */
export const canJoin = (order: InvoiceOrder, [first]: readonly InvoiceOrder[], isHotel: boolean): boolean =>
  !first || sellerOf(order, isHotel) === sellerOf(first, isHotel)

/** What an application says of its orders. `single`: it was begun from that one order. */
export function describeOrders(
  orders: readonly InvoiceOrder[],
  { isHotel, single }: { isHotel: boolean; single: boolean },
): Omit<InvoiceApplication, 'receiptTitleId'> {
  const [first] = orders
  return {
    merchantId: (isHotel ? first?.merchantId : first?.saleMerchantId) ?? '',
    ...((!isHotel || single) && { subMerchantId: first?.saleSubMerchantId ?? '' }),
    orderIdList: orders.map(({ orderId, businessTypeId }) => ({ orderId, businessTypeId })),
  }
}
