import { fetchNewestMxOrders } from '@/utils/marlix/orders'
import type { OrderKind, PlacedOrder } from '@/utils/orders/useOrderPlacing'
import { listOf } from '@/utils/requests/oddAnswers'
import { fetchShopOrder } from '../api'
import type { ShopOrder } from '../records'
import { submitOrder } from './api'
import type { ShopOrderRequest } from './request'

interface ShopFacts {
  goodsId: string
  skuId?: string | number
  number: number
  original: string
}

/** `orderNo` is the order's id, as everywhere in the vendor's shop. */
interface PlacedGoods extends PlacedOrder {
  order: ShopOrder
}

/** How orders are placed in the vendor's shop, and found again if the response is lost. */
export const vendorShopOrders: OrderKind<ShopOrderRequest, ShopFacts, PlacedGoods> = {
  send: submitOrder,
  relayed: true,
  factsOf: ({ listShopGoods: [{ goodsId, skuId, number }], original }) => ({
    goodsId: `${goodsId}`,
    skuId,
    number,
    original: `${original}`,
  }),
  fetchNewest: (isKnown) =>
    fetchNewestMxOrders('shop', isKnown, async ({ orderId }) => {
      const { order } = await fetchShopOrder(`${orderId}`)
      return { orderNo: `${order.id}`, placedAt: order.createDatetime, order }
    }),
  isSame({ order }, { goodsId, number, original }) {
    const [line] = listOf(order.listShopOrderItemVO)
    const count = Number(line?.actualNumber ?? number)
    return `${order.original}` === original && `${line?.goodsId}` === goodsId && count === number
  },
}
