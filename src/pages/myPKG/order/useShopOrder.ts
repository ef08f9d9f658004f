import { computed } from 'vue'
import { fetchOrder } from '@/components/shop/orders'
import type { PlatformOrder } from '@/components/shop/orders'
import { keptOrders } from '@/utils/keptOrders'
import { useRequest } from '@/utils/useRequest'
import { fetchRefundProgress } from './api'
import { orderUrl } from './orderPages'
import { isReady } from './orderRules'

const kept = keptOrders<PlatformOrder>(
  'keptShopOrders',
  ({ orderId }) => orderId,
  ({ orderId, productName: name }) => ({ name, url: orderUrl(orderId) }),
)

function keep(order: PlatformOrder): void {
  const bare = { ...order, purchaserPhone: null, receiptInfo: null, refundApply: null }
  kept.keep(bare, isReady(order) && order.ticketCode.length > 0)
}

/** An order with its refund. `load` asks for both anew; its codes are there before, and where there is no network. */
export function useShopOrder(orderId: string) {
  const {
    data: order,
    error,
    load,
  } = useRequest(async () => {
    const now = await fetchOrder(orderId)
    keep(now)
    return now
  })
  const before = kept.find(orderId)
  order.value = before
  /** What is shown comes from an earlier visit: good for the gate, but not to act upon. */
  const isKept = computed(() => Boolean(before) && order.value === before)

  const { data: refund, load: loadRefund } = useRequest(() => fetchRefundProgress(orderId), { autoRetry: true })

  return { order, isKept, error, refund, load: async () => void (await Promise.all([load(), loadRefund()])) }
}
