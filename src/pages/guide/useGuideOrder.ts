import { computed } from 'vue'
import { withQuery } from '@/kit/query'
import { keptOrders } from '@/utils/orders/keptOrders'
import { textOf } from '@/utils/requests/oddAnswers'
import { useRequest } from '@/utils/requests/useRequest'
import { fetchGuideOrder } from './api'
import { guideOrderStates, stateOf } from './records'
import type { GuideOrder } from './records'

export const orderUrl = (id: string | undefined): string => withQuery('/pages/guide/order-detail', { id })

const kept = keptOrders<GuideOrder>('keptGuideOrders', {
  numberOf: ({ orderId }) => orderId,
  linkOf: ({ orderId, productName, useTime }) => ({
    name: `导游 ${productName}`,
    details: textOf(useTime).slice(0, 10),
    url: orderUrl(orderId),
  }),
  isUsable: (order) => stateOf(order) === guideOrderStates.READY,
  withoutContacts: (order) => ({ ...order, purchaserPhone: null }),
})

/**
 * Loads the visitor's order of a guide. Until then, or without a network, the order that the phone has saved is shown
 * with its code.
 */
export function useGuideOrder(orderId: string) {
  const ask = () => kept.keepResponse(fetchGuideOrder(orderId))
  const { data: order, error, load } = useRequest(ask)
  const before = kept.find(orderId)
  order.value = before
  /**
   * The order shown was saved on an earlier visit: the guide can scan its code, but the page offers no actions for it.
   */
  const isKept = computed(() => Boolean(before) && order.value === before)

  /** Reloads the order: it may have been paid, redeemed or cancelled elsewhere. */
  const fresh = async () => (order.value = await ask())

  return { order, isKept, error, load, fresh }
}
