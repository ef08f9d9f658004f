import { computed, onMounted } from 'vue'
import { unpaidStates } from '@/components/shop/orderDictionary'
import { fetchOrders } from '@/components/shop/orders'
import { onUnload, useClose, useIsOpen } from '@/kit/page'
import { showToast } from '@/kit/ui'
import { useOrderPlacing } from '@/utils/orders/useOrderPlacing'
import { tellElsewhere } from '@/utils/orders/usePlacedOrder'
import { useSubmit } from '@/utils/forms/useSubmit'
import { ORDERS, UNPAID_ORDERS, useOrderActions } from '../useOrderActions'
import { buildStates, fetchBuiltOrder } from '../api'
import type { CartOrder, ProductOrder } from './api'
import { shopOrders } from './placing'

/**
 * Places the order of a checkout only once, and hands it over to the cashier. The checkout ends with that, unless the
 * back end couldn't build the order.
 *
 * `choicesOf` returns what the visitor has chosen and typed. `confirmPrice` is called first: if it rejects, nothing is
 * ordered. `done` is called when there is an order, `failed` if there is none after all.
 */
export function useCheckout<Order extends ProductOrder | CartOrder>(
  name: string,
  {
    choicesOf,
    confirmPrice,
    done,
    failed,
  }: {
    choicesOf: (order: Order) => unknown
    confirmPrice: (order: Order) => Promise<void>
    done: () => void
    failed: () => void
  },
) {
  const placing = useOrderPlacing(name, { ...shopOrders, check: confirmPrice })
  const { isLoading, isBuilding, untilBuilt, orderPay, onSuccess } = useOrderActions()
  const { sending, submit } = useSubmit()
  const isOpen = useIsOpen()
  const leave = useClose()

  /** The visitor sees the order: they can order the same again. The form is only needed if it `isOther`. */
  function finish(isOther = false) {
    placing.showed()
    if (!isOther) done()
  }

  const busy = computed(() => sending.value || isLoading.value)

  /* ---------- leaving ---------- */

  /** Says that there is an order. A visitor who can read this may place the same order again. */
  function tellLeft() {
    done()
    tellElsewhere()
    placing.showed()
  }
  // "Back" is blocked while the order is placed, which takes a moment, but not while it is built, which takes longer.
  onUnload(() => isBuilding.value && tellLeft())

  /* ---------- ordering ---------- */

  function dropFailed() {
    placing.drop()
    failed()
  }

  const placeOrder = (write: () => Order | undefined) =>
    submit(async () => {
      const order = write()
      const placed = order && (await placing.place(order, choicesOf(order)))
      if (!placed) return
      if (!isOpen()) return tellLeft()
      if (placed.found) return showEarlier(placed)
      const outcome = await orderPay({ orderId: placed.orderNo, discountOrder: order.couponId ?? '' })
      if (outcome === 'left') return
      if (outcome === 'failed') return dropFailed()
      finish()
    })

  /** Shows an order placed earlier. It may differ from the form, and may have been paid or cancelled since. */
  async function showEarlier({ orderNo: earlier, isOther }: { orderNo: string; isOther: boolean }) {
    const built = await untilBuilt(() => fetchBuiltOrder(earlier, true)).catch(() => undefined)
    if (Number(built?.flag) === buildStates.FAILED) {
      showToast(built?.message || '下单失败，请重试')
      return dropFailed()
    }
    const unpaid =
      built && (await fetchOrders({ statusArray: unpaidStates, pageNo: 1, pageSize: 50 }).catch(() => undefined))
    if (!isOpen()) return tellLeft()
    const isUnpaid = unpaid?.records.some(({ parentId }) => parentId === earlier)
    if (built?.noPayment && isUnpaid) {
      finish(isOther)
      return onSuccess(earlier)
    }
    showToast('订单已提交')
    finish(isOther)
    return leave(isUnpaid ? UNPAID_ORDERS : ORDERS)
  }

  // This page may have been reloaded, or an earlier one that was closed too soon may have placed the same order.
  onMounted(() =>
    submit(async () => {
      const unseen = await placing.offerEarlier()
      if (unseen) await showEarlier(unseen)
    }),
  )

  return { busy, placeOrder }
}
