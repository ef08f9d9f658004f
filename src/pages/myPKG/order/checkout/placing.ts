import { fetchOrders } from '@/components/shop/orders'
import type { PlacedOrder } from '@/utils/orders/useOrderPlacing'
import { sendOrder } from './api'
import type { CartOrder, ProductOrder } from './api'

/** How orders are placed at the operator's shop, and found again if the response is lost. */

interface Placed extends PlacedOrder {
  content: string
}

/** Lists the products and quantities of an order, to compare what was sent with the visitor's orders. */
const contentOf = (lines: readonly { productId: string; quantity: number }[]) =>
  lines
    .map(({ productId, quantity }) => `${productId}×${quantity}`)
    .sort()
    .join()

/** Loads the newest checkouts, each with all of its orders. */
async function fetchNewest(): Promise<Placed[]> {
  const { records } = await fetchOrders({ statusArray: [], pageNo: 1, pageSize: 50 })
  return [...new Set(records.map(({ parentId }) => parentId))].map((parentId) => {
    const orders = records.filter((order) => order.parentId === parentId)
    return { orderNo: parentId, placedAt: orders[0]!.orderTime, content: contentOf(orders) }
  })
}

export const shopOrders = {
  isShownLater: true,
  send: sendOrder,
  factsOf: (order: ProductOrder | CartOrder) => contentOf('cartList' in order ? order.cartList : [order]),
  fetchNewest,
  isSame: ({ content }: Placed, facts: string) => content === facts,
}
