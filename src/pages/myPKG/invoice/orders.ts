import type { InvoiceApplication, InvoiceOrder } from './api'

/** Stays are sold by a hotel's merchant, everything else by a shop. */
const sellerOf = (order: InvoiceOrder, isHotel: boolean) => (isHotel ? order.merchantId : order.saleSubMerchantId)

/** Whether an order can be added to the chosen ones. An invoice has only one seller. */
export const canJoin = (order: InvoiceOrder, [first]: readonly InvoiceOrder[], isHotel: boolean): boolean =>
  !first || sellerOf(order, isHotel) === sellerOf(first, isHotel)

/** The part of an application that describes its orders. `single`: the form was opened from this one order. */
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
