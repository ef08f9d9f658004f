import { fetchNewestMxOrders, fetchPayable } from '@/utils/marlixOrders'
import { listOf } from '@/utils/oddAnswers'
import type { OrderKind, PlacedOrder } from '@/utils/useOrderPlacing'
import type { VendorOrderRecord } from '@/utils/vendorOrder'
import { exchangeGoods } from './api'
import type { Exchange } from './api'

interface PlacedExchange extends PlacedOrder {
  record: VendorOrderRecord
}

/** How something is exchanged once. What comes of it is an order of the vendor's shop that costs nothing, known by its id. */
export const exchanges: OrderKind<Exchange, { name: string }, PlacedExchange> = {
  send: exchangeGoods,
  relayed: true,
  isShownLater: true,
  factsOf: ({ goods }) => ({ name: goods.name }),
  fetchNewest: () =>
    fetchNewestMxOrders('shop', async ({ orderId }) => {
      const { record } = await fetchPayable('shop', orderId ?? '')
      return { orderNo: `${record.id}`, placedAt: record.createDatetime, record }
    }),
  isSame: ({ record: { actualPrice, listShopOrderItem } }, { name }) =>
    !Number(actualPrice) && listOf(listShopOrderItem).some(({ goodsName }) => goodsName === name),
}
