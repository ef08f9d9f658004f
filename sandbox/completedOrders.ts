import type { InvoiceOrder, RoomOrder } from '@/pages/myPKG/invoice/api'
import { encrypted, features, page, refuse, state, type PageQuery, type Visitor } from './server'
import { day, findHotel, merchantId, moment, products } from './world'

/** Orders of the operator's shop and of its hotels that are completed: here since before the visitor came. */

interface Completed {
  /** The visitor whose order it is. */
  owner: string
  status: number
  completeTime: string
  isInvoicing: 0 | 1
}
export type ShopOrder = InvoiceOrder & Completed
export type Stay = RoomOrder & Completed

/** The status in which each kind of product is completed. */
const done: Record<string, number> = { 1: 12, 3: 20, 4: 15, 5: 18, 8: 12 }

function shopOrder(productId: string, daysAgo: number, quantity = 1, discount = 0): ShopOrder {
  const product = products.find(({ id }) => id === productId)!
  const price = product.currentPrice * quantity
  return {
    owner: '1001',
    orderId: `P${day(-daysAgo).replace(/-/g, '')}${productId}`,
    businessTypeId: product.businessTypeId,
    saleMerchantId: merchantId,
    saleSubMerchantId: product.saleSubMchId,
    saleSubMerchantName: product.subMchName,
    productName: product.name,
    orderProductAttribute: { productCoverUrl: product.productCoverUrl },
    currentPrice: price,
    paidPrice: price - discount,
    status: done[product.businessTypeId]!,
    completeTime: moment(-daysAgo, '16:20:00'),
    isInvoicing: 0,
  }
}

function stay(code: string, daysAgo: number, nights: number): Stay {
  const hotel = findHotel(code)!
  const amount = hotel.price * nights * 100
  return {
    owner: '1001',
    orderId: `H${day(-daysAgo).replace(/-/g, '')}${hotel.id}`,
    merchantId: `9${hotel.id}`,
    merchantName: hotel.name,
    hotelName: hotel.name,
    coverUrl: hotel.coverUrl,
    totalAmount: amount,
    paidAmount: amount,
    status: 23,
    completeTime: moment(-daysAgo, '12:00:00'),
    isInvoicing: 0,
  }
}

export const shopOrders = state<ShopOrder[]>('completedShopOrders', () => [
  shopOrder('3001', 4, 2, 3000),
  shopOrder('3003', 9),
  shopOrder('3002', 21),
  shopOrder('3006', 38, 3),
  shopOrder('3005', 66, 2),
  // Too long ago for an invoice.
  shopOrder('3004', 230),
])

export const stays = state<Stay[]>('completedStays', () => [stay('2001', 12, 2), stay('2004', 47, 1)])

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
  features.post<{ records: ShopOrder[]; total: number }, Wanted & { statusArray?: number[] }>(
    '/order/query/queryOrderListForClient',
    ({ params, visitor }) => page(shopOrders.value.filter(wanted(visitor, params, params.statusArray)), params),
  ),
  features.post<string, { orderId: string }>('/order/query/queryOrderForClient', ({ params, visitor }) => {
    const order = shopOrders.value.find(({ orderId, owner }) => orderId === params.orderId && owner === visitor.id)
    return encrypted<ShopOrder>(order ?? refuse('订单不存在'))
  }),
  features.post<{ records: Stay[]; total: number }, Wanted & { orderStatusList?: number[] }>(
    '/hotel/app-order/queryAppOrderList',
    ({ params, visitor }) => page(stays.value.filter(wanted(visitor, params, params.orderStatusList)), params),
  ),
  features.post<string, { id: string }>('/hotel/self-app-order/queryForDetail', ({ params, visitor }) => {
    const order = stays.value.find(({ orderId, owner }) => orderId === params.id && owner === visitor.id)
    return encrypted<Stay>(order ?? refuse('订单不存在'))
  }),
]
