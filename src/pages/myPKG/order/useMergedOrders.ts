import { shallowRef } from 'vue'
import { orderStates } from '@/components/shop/orderDictionary'
import { cancelMergedOrders, fetchMergedOrders } from '@/components/shop/orders'
import type { PlatformOrder } from '@/components/shop/orders'
import { onShow, useBlockBackBriefly, useCovered, useWhileLoading } from '@/kit/page'
import { showToast } from '@/kit/ui'
import { isAmount } from '@/utils/filters'
import { useSubmit } from '@/utils/forms/useSubmit'
import { isBeingBooked, mayBePaid } from '@/utils/orders/payment'
import { useBookedPayments } from '@/utils/orders/useBookedPayments'
import { tellBooking, useUnpaidCheck } from '@/utils/orders/useUnpaidCheck'
import { RequestFailure } from '@/utils/requests/http'
import { recoverIfLost } from '@/utils/requests/lostAnswers'
import { reasonOf } from '@/utils/requests/tellFailure'
import { fetchBuiltOrder } from './api'
import { isUnpaid } from './orderRules'

/** All orders of a checkout, which are about to be paid or cancelled together. */
export interface MergedOrders {
  kind: 'pay' | 'cancel'
  parentId: string
  /** The number by which the cashier knows the orders. */
  payParentNo: string
  orders: readonly PlatformOrder[]
}

interface MergedActions {
  toPay: (payParentNo: string) => void
  /** Settles orders that cost nothing. */
  settle: (parentId: string) => Promise<void>
  /** The status of the orders has changed. */
  changed: () => void
  /** The visitor has cancelled the orders, and is still on the page. */
  cancelled?: (parentId: string) => void
}

/** Whether the orders are free. An amount of 0 doesn't prove it: the back end has to say that nothing is to be paid. */
async function areFree({ parentId, orders }: MergedOrders): Promise<boolean> {
  if (!orders.every(({ callPayPrice }) => isAmount(callPayPrice) && !Number(callPayPrice))) return false
  const built = await fetchBuiltOrder(parentId, true).catch(() => undefined)
  return Boolean(built?.noPayment)
}

/** Pays or cancels all orders of a checkout together, once the visitor has seen them. */
export function useMergedOrders({ toPay, settle, changed, cancelled = changed }: MergedActions) {
  const merged = shallowRef<MergedOrders>()
  const { sending, submit } = useSubmit()
  const close = () => (merged.value = undefined)

  const isSurelyUnpaid = useUnpaidCheck()
  const isElsewhere = useCovered()
  const whileLoading = useWhileLoading()
  /** A visitor who leaves earlier would still find the orders unpaid in their list. */
  const blockBack = useBlockBackBriefly()

  /** Reloads the orders. `undefined` if that fails, or if they have been paid or cancelled since. */
  async function ask(parentId: string): Promise<PlatformOrder[] | undefined> {
    const orders = await fetchMergedOrders(parentId).catch((error) => void showToast(reasonOf(error)))
    if (!orders || (orders.length && orders.every(isUnpaid))) return orders || undefined
    showToast('订单状态已更新')
    close()
    changed()
    return undefined
  }

  const show = (kind: MergedOrders['kind'], { parentId, orderParent }: PlatformOrder) =>
    submit(async () => {
      const { id = parentId, payParentNo } = orderParent ?? {}
      if (tellBooking(payParentNo ?? '')) return
      const orders = await whileLoading(ask(id))
      if (orders) merged.value = { kind, parentId: id, payParentNo: payParentNo ?? '', orders }
    })

  const confirm = () =>
    submit(async () => {
      const shown = merged.value
      // The popup can still be tapped while it fades.
      if (!shown) return
      const { kind, parentId, payParentNo } = shown
      if (tellBooking(payParentNo)) return close()
      if (mayBePaid(payParentNo)) {
        const now = await whileLoading(ask(parentId), undefined, { mask: true })
        if (!now) return
        const isSure = await isSurelyUnpaid(payParentNo)
        // The visitor may have closed the popup in the meantime.
        if (merged.value !== shown) return
        if (!isSure) return close()
      }
      if (kind === 'pay') {
        if (await areFree(shown)) await settle(parentId)
        else if (!isElsewhere.value) toPay(payParentNo)
        return
      }
      const areCancelled = async () =>
        (await fetchMergedOrders(parentId)).every(({ status }) => status === orderStates.CANCELLED) || undefined
      const cancelling = blockBack(() =>
        recoverIfLost(() => cancelMergedOrders(parentId).then(() => true as const), areCancelled),
      )
      try {
        await whileLoading(cancelling, '取消中', { mask: true })
      } catch (error) {
        // The orders may have been cancelled although the response was lost.
        if (error instanceof RequestFailure) {
          close()
          changed()
        }
        throw error
      }
      close()
      if (isElsewhere.value) changed()
      else cancelled(parentId)
    })

  async function closePaid() {
    const before = merged.value
    if (!before) return
    const isOpen = !isBeingBooked(before.payParentNo)
    const orders = isOpen ? await fetchMergedOrders(before.parentId).catch(() => before.orders) : []
    if (merged.value === before && !(orders.length && orders.every(isUnpaid))) close()
  }
  // A visitor who comes back from the cashier may have paid the orders, but the back end may not know that yet.
  onShow(closePaid)
  useBookedPayments(
    () => (merged.value ? [merged.value] : []),
    ({ payParentNo }) => mayBePaid(payParentNo),
    closePaid,
  )

  return { merged, sending, show, confirm, close }
}
