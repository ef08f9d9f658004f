import { watch } from 'vue'
import { onHide, onShow, onUnload } from '@/kit/page'

/** Most payments are booked at once. Those that aren't may take minutes. */
const SOON_MS = 2000
const SOON_TIMES = 10
const LATER_MS = 10_000

/**
 * Reloads orders that look unpaid although they may have been paid, until the seller knows of the payment. `mayBePaid`
 * picks these orders. By the notes of `@/utils/orders/payment` it returns false after a while, and the reloading ends.
 */
export function useBookedPayments<Order>(
  orders: () => readonly Order[],
  mayBePaid: (order: Order) => boolean,
  reload: () => unknown,
): void {
  let timer: ReturnType<typeof setTimeout> | undefined
  let times = 0
  let isHidden = false

  function plan() {
    clearTimeout(timer)
    if (isHidden || !orders().some(mayBePaid)) return
    timer = setTimeout(ask, times < SOON_TIMES ? SOON_MS : LATER_MS)
  }
  async function ask() {
    times++
    await reload()
    // The watcher below doesn't run if the response was lost, as the orders haven't changed then.
    plan()
  }
  function stop() {
    isHidden = true
    clearTimeout(timer)
  }

  watch(orders, plan)
  onShow(() => {
    isHidden = false
    times = 0
    plan()
  })
  onHide(stop)
  onUnload(stop)
}
