import { watch } from 'vue'
import type { PlatformOrder } from '@/components/shop/orders'
import { onHide, onShow, onUnload } from '@/kit/page'
import { isBeingBooked } from '@/utils/payment'
import { isUnpaid } from './orderRules'

const ASK_AGAIN_MS = 2000
const MOST_TIMES = 10

/** The visitor has paid it, but the shop doesn't know yet. */
export const isInBooking = (order: PlatformOrder): boolean =>
  isUnpaid(order) && isBeingBooked(order.orderParent?.payParentNo ?? '')

/** Loads orders anew that look unpaid right after their payment, until the shop knows of it. */
export function useBooking(orders: () => readonly PlatformOrder[], reload: () => unknown): void {
  let timer: ReturnType<typeof setTimeout> | undefined
  let times = 0
  const stop = () => clearTimeout(timer)

  watch(orders, (now) => {
    stop()
    if (times < MOST_TIMES && now.some(isInBooking)) timer = setTimeout(() => (times++, reload()), ASK_AGAIN_MS)
  })
  onShow(() => (times = 0))
  onHide(stop)
  onUnload(stop)
}
