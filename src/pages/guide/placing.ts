import type { OrderKind, PlacedOrder } from '@/utils/orders/useOrderPlacing'
import { textOf } from '@/utils/requests/oddAnswers'
import { fetchGuideOrders, sendOrder } from './api'
import type { GuideOrderRequest } from './api'
import type { GuideOrder } from './records'

interface Placed extends PlacedOrder {
  order: GuideOrder
}

type Facts = Pick<GuideOrderRequest, 'productId' | 'useTime' | 'quantity'>

/**
 * How guides are booked, and an order found again if the response is lost. `onPlaced` gets the payment number, which
 * the cashier needs.
 */
export const guideOrders = (onPlaced: (payParentNo: string) => void): OrderKind<GuideOrderRequest, Facts, Placed> => ({
  async send(request) {
    const { orderId, payParentNo } = await sendOrder(request)
    onPlaced(textOf(payParentNo))
    return textOf(orderId)
  },
  factsOf: ({ productId, useTime, quantity }) => ({ productId, useTime, quantity }),
  fetchNewest: async () =>
    (await fetchGuideOrders({ pageNo: 1, pageSize: 20, statusArray: [] })).records.map((order) => ({
      orderNo: `${order.orderId}`,
      placedAt: order.orderTime,
      order,
    })),
  isSame: ({ order }, { productId, useTime, quantity }) =>
    `${order.productId}` === productId &&
    textOf(order.useTime).startsWith(useTime) &&
    Number(order.quantity) === quantity,
})
