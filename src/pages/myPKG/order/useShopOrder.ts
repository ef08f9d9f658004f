import { computed } from 'vue'
import { fetchOrder } from '@/components/shop/orders'
import type { PlatformOrder } from '@/components/shop/orders'
import { keptOrders } from '@/utils/orders/keptOrders'
import { textOf } from '@/utils/requests/oddAnswers'
import { useRequest } from '@/utils/requests/useRequest'
import { fetchRefundProgress } from './api'
import { orderUrl } from './orderPages'
import { isReady } from './orderRules'

const kept = keptOrders<PlatformOrder>('keptShopOrders', {
  numberOf: ({ orderId }) => orderId,
  linkOf: ({ orderId, productName: name, useStartTime }) => ({
    name,
    details: textOf(useStartTime).slice(0, 10),
    url: orderUrl(orderId),
  }),
  isUsable: (order) => isReady(order) && order.ticketCode.length > 0,
  withoutContacts: (order) => ({ ...order, purchaserPhone: null, receiptInfo: null, refundApply: null }),
})

/**
 * Loads an order with its refund. `load` reloads both. Until then, or without a network, the order that the phone has
 * saved is shown with its codes.
 */
export function useShopOrder(orderId: string) {
  const { data: order, error, load } = useRequest(() => kept.keepResponse(fetchOrder(orderId)))
  const before = kept.find(orderId)
  order.value = before
  /**
   * The order shown was saved on an earlier visit: its codes work at the gate, but the page offers no actions for it.
   */
  const isKept = computed(() => Boolean(before) && order.value === before)

  const { data: refund, load: loadRefund } = useRequest(() => fetchRefundProgress(orderId))

  return { order, isKept, error, refund, load: async () => void (await Promise.all([load(), loadRefund()])) }
}
