import { computed, onMounted } from 'vue'
import { fetchOrders } from '@/components/shop/orders'
import { onShow, onUnload, useClose, useIsOpen } from '@/kit/page'
import { showToast } from '@/kit/ui'
import { useOrderPlacing } from '@/utils/useOrderPlacing'
import { tellElsewhere } from '@/utils/usePlacedOrder'
import { useSubmit } from '@/utils/useSubmit'
import { ORDERS, UNPAID_ORDERS, useOrderActions } from '../useOrderActions'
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
  const placing = useOrderPlacing(name, { ...shopOrders, check: confirmPrice })
  const { orderNo } = placing
  const { isLoading, isBuilding, untilBuilt, orderPay, onSuccess } = useOrderActions()
  const { sending, submit } = useSubmit()
  const isOpen = useIsOpen()
  const leave = useClose()

  /** The visitor sees the order: the same can be ordered again, and the form has done its work. */
  function finish() {
    placing.showed()
    done()
  }

  /** To all of them: a payment is often booked seconds after the return, and its order leaves the unpaid ones then. */
  function toOrders(url = ORDERS) {
    finish()
    return leave(url)
  }

  const busy = computed(() => sending.value || isLoading.value)

  /* ---------- leaving ---------- */

  /** Whoever reads it has seen the order, and may place the same again. */
  function tellLeft() {
    done()
    tellElsewhere()
    if (document.visibilityState !== 'hidden') placing.showed()
  }
  // Whether there is an order is known in a moment, and nobody leaves until then. To build it takes its time.
  onUnload(() => isBuilding.value && tellLeft())

  /* ---------- ordering ---------- */

  function dropFailed() {
    placing.drop()
    failed()
  }

  /** Does nothing but lead to the order where there is one already. */
  const placeOrder = (write: () => Order | undefined) =>
    submit(async () => {
      if (orderNo.value) return toOrders()
      const order = write()
      const placed = order && (await placing.place(order))
      if (!placed) return
      if (!isOpen()) return tellLeft()
      if (placed.found) return showEarlier(placed.orderNo)
      const outcome = await orderPay({ orderId: placed.orderNo, discountOrder: order.couponId ?? '' })
      if (outcome === 'left') return
      if (outcome === 'failed') return dropFailed()
      finish()
    })

  /** It may differ from what is on the screen, and may have been paid or cancelled since. */
  async function showEarlier(earlier: string) {
    const built = await untilBuilt(() => fetchBuiltOrder(earlier, true)).catch(() => undefined)
    if (Number(built?.flag) === -1) {
      showToast(built?.message || '下单失败，请重试')
      return dropFailed()
    }
    const unpaid = built && (await fetchOrders({ statusArray: [1, 4], pageNo: 1, pageSize: 50 }).catch(() => undefined))
    if (!isOpen()) return tellLeft()
    const isUnpaid = unpaid?.records.some(({ parentId }) => parentId === earlier)
    if (built?.noPayment && isUnpaid) {
      finish()
      return onSuccess(earlier)
    }
    showToast('订单已提交')
    return toOrders(isUnpaid ? UNPAID_ORDERS : ORDERS)
  }

  // Back from the cashier.
  onShow(() => orderNo.value && !busy.value && toOrders())
  // This page may have been loaded anew, or one that was closed too soon has ordered the same.
  onMounted(() =>
    submit(async () => {
      const unseen = await placing.recover()
      if (unseen) await showEarlier(unseen.orderNo)
      else if (orderNo.value) await toOrders()
    }),
  )

  return { orderNo, busy, placeOrder }
}
