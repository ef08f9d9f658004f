import { relaunch } from '@/kit/nav'
import { fetchNewestMxOrders, fetchPayable } from '@/utils/marlix/orders'
import { listOf } from '@/utils/oddAnswers'
import { useOrderPlacing } from '@/utils/useOrderPlacing'
import type { OrderKind, PlacedOrder } from '@/utils/useOrderPlacing'
import type { VendorOrderRecord } from '@/utils/marlix/vendorOrder'
import { exchangeGoods } from './api'
import type { Exchange, ExchangeProof } from './api'

interface PlacedExchange extends PlacedOrder {
  record: VendorOrderRecord
}

/** How something is exchanged once. What comes of it is an order of the vendor's shop that costs nothing, known by its id. */
const exchanges: OrderKind<Exchange, { name: string }, PlacedExchange> = {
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

/**
 * Exchanges what a proof entitles to. An exchange that was left half-way may have used the code up: `findEarlier` finds
 * its order, for `showResult`.
 */
export function useExchanging(proof: () => ExchangeProof) {
  // The phone keeps no phone numbers in its notes.
  const { orderNo, place, recover, showed } = useOrderPlacing(() => `exchange/${proof().code || 'phone'}`, exchanges)

  async function showResult(id: string): Promise<void> {
    showed()
    await relaunch('/pages/myPKG/exchangeGoods/result', { id })
  }

  const findEarlier = async () => orderNo.value ?? (await recover())?.orderNo

  return { place, showResult, findEarlier }
}
