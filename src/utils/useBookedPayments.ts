import { watch } from 'vue'
import { onHide, onShow, onUnload } from '@/kit/page'

const ASK_AGAIN_MS = 2000
const MOST_TIMES = 10

/**
 * Loads orders anew that look unpaid right after their payment, until who sells them knows of it. `isInBooking` says
 * which ones, by `isBeingBooked` of `@/utils/payment`.
 */
export function useBookedPayments<Order>(
  orders: () => readonly Order[],
  isInBooking: (order: Order) => boolean,
  reload: () => unknown,
): void {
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
