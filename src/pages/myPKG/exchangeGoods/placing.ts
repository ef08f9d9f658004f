import { prepareWhenIdle } from '@/kit/idle'
import { relaunch } from '@/kit/nav'
import { showToast } from '@/kit/ui'
import { fetchNewestMxOrders, fetchPayable } from '@/utils/marlix/orders'
import { listOf } from '@/utils/requests/oddAnswers'
import { useOrderPlacing } from '@/utils/orders/useOrderPlacing'
import type { OrderKind, PlacedOrder } from '@/utils/orders/useOrderPlacing'
import type { VendorOrderRecord } from '@/utils/marlix/vendorOrder'
import { exchangeGoods } from './api'
import type { Exchange, ExchangeProof } from './api'

interface PlacedExchange extends PlacedOrder {
  record: VendorOrderRecord
}

/**
 * How exchanges are placed, and found again if the response is lost. Each creates an order in the vendor's shop that
 * costs nothing. `orderNo` is that order's id.
 */
const exchanges: OrderKind<Exchange, { name: string }, PlacedExchange> = {
  send: exchangeGoods,
  relayed: true,
  isShownLater: true,
  factsOf: ({ goods }) => ({ name: goods.name }),
  fetchNewest: (isKnown) =>
    fetchNewestMxOrders('shop', isKnown, async ({ orderId }) => {
      const { record } = await fetchPayable('shop', orderId ?? '')
      return { orderNo: `${record.id}`, placedAt: record.createDatetime, record }
    }),
  isSame: ({ record: { actualPrice, listShopOrderItem } }, { name }) =>
    !Number(actualPrice) && listOf(listShopOrderItem).some(({ goodsName }) => goodsName === name),
}

const RESULT = '/pages/myPKG/exchangeGoods/result'

/**
 * Exchanges the proof for goods. An exchange that was interrupted may have used up the code: `findEarlier` finds its
 * order, for `showEarlier`. If there are still goods to exchange, it asks the visitor first whether they want more.
 */
export function useExchanging(proof: () => ExchangeProof) {
  prepareWhenIdle(RESULT)
  // Notes on the phone mustn't contain phone numbers.
  const { orderNo, place, recover, offerEarlier, showed } = useOrderPlacing(
    () => `exchange/${proof().code || 'phone'}`,
    exchanges,
  )

  async function showResult(id: string): Promise<void> {
    showed()
    await relaunch(RESULT, { id })
  }

  const findEarlier = async (hasMore: boolean) => (await (hasMore ? offerEarlier() : recover()))?.orderNo

  /** The visitor may take the result for that of the goods that they have come for now. */
  function showEarlier(id: string): Promise<void> {
    showToast('您之前已兑换成功，请查看订单', { duration: 3000 })
    return showResult(id)
  }

  return { orderNo, place, showResult, findEarlier, showEarlier }
}
