import { computed, onMounted } from 'vue'
import { onShow, useClose } from '@/kit/page'
import { showToast } from '@/kit/ui'
import { useOrderPlacing } from '@/utils/useOrderPlacing'
import { useSubmit } from '@/utils/useSubmit'
import { UNPAID_ORDERS, useOrderActions } from '../useOrderActions'
import { fetchBuiltOrder } from '../api'
import type { CartOrder, ProductOrder } from './api'
import { shopOrders } from './placing'

/**
 * Places the order of a checkout, once, and hands it over to be paid. From then on the checkout leads to the visitor's
 * orders; only where the back end couldn't build the order another one can be placed. `confirmPrice` is asked ahead:
 * where it rejects nothing is ordered. `done` runs when there is an order, `failed` when there is none after all.
 */
export function useCheckout<Order extends ProductOrder | CartOrder>(
  name: string,
  {
    confirmPrice,
    done,
    failed,
  }: { confirmPrice: (order: Order) => Promise<void>; done: () => void; failed: () => void },
) {
  const { orderNo, place, drop } = useOrderPlacing(name, { ...shopOrders, check: confirmPrice })
  const { isLoading, orderPay, onSuccess } = useOrderActions()
  const { sending, submit } = useSubmit()
  const leave = useClose()
  const toOrders = () => leave(UNPAID_ORDERS)

  const busy = computed(() => sending.value || isLoading.value)

  /** Does nothing but lead to the order where there is one already. */
  const placeOrder = (write: () => Order | undefined) =>
    submit(async () => {
      if (orderNo.value) return toOrders()
      const order = write()
      const placed = order && (await place(order))
      if (!placed) return
      // It may be an earlier one, and differ from what is on the screen.
      if (placed.found) {
        done()
        const built = await fetchBuiltOrder(placed.orderNo).catch(() => undefined)
        if (built?.noPayment) return onSuccess(placed.orderNo)
        showToast('订单已提交')
        return toOrders()
      }
      const outcome = await orderPay({ orderId: placed.orderNo, discountOrder: order.couponId ?? '' })
      if (outcome !== 'failed') return done()
      drop()
      failed()
    })

  // Back from the cashier, or the page was loaded anew.
  onShow(() => orderNo.value && !busy.value && toOrders())
  onMounted(() => orderNo.value && toOrders())

  return { orderNo, busy, placeOrder }
}
