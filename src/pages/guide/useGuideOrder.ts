import { computed } from 'vue'
import { withQuery } from '@/kit/query'
import { keptOrders } from '@/utils/keptOrders'
import { useRequest } from '@/utils/useRequest'
import { fetchGuideOrder } from './api'
import { orderStates, stateOf } from './records'
import type { GuideOrder } from './records'

export const orderUrl = (id: string | undefined): string => withQuery('/pages/guide/order-detail', { id })

const kept = keptOrders<GuideOrder>(
  'keptGuideOrders',
  ({ orderId }) => orderId,
  ({ orderId, productName }) => ({ name: `导游 ${productName}`, url: orderUrl(orderId) }),
)

/** The visitor's order of a guide. Its code is there before the answer is, and where there is no network. */
export function useGuideOrder(orderId: string) {
  async function ask() {
    const now = await fetchGuideOrder(orderId)
    kept.keep({ ...now, purchaserPhone: null }, stateOf(now) === orderStates.READY)
    return now
  }
  const { data: order, error, load } = useRequest(ask)
  const before = kept.find(orderId)
  order.value = before
  /** What is shown comes from an earlier visit: good for the guide to scan, but not to act upon. */
  const isKept = computed(() => Boolean(before) && order.value === before)

  /** The order as it is now: it may have been paid, redeemed or given up elsewhere. */
  const fresh = async () => (order.value = await ask())

  return { order, isKept, error, load, fresh }
}
