import { shallowRef } from 'vue'
import { CANCELLED, cancelMergedOrders, fetchMergedOrders } from '@/components/shop/orders'
import type { PlatformOrder } from '@/components/shop/orders'
import { onShow } from '@/kit/page'
import { showToast, whileLoading } from '@/kit/ui'
import { isAmount } from '@/utils/filters'
import { makeSure } from '@/utils/lostAnswers'
import { isBeingBooked } from '@/utils/payment'
import { reasonOf } from '@/utils/tellFailure'
import { useSubmit } from '@/utils/useSubmit'
import { fetchBuiltOrder } from './api'
import { isUnpaid } from './orderRules'

/** All orders of a checkout, which are about to be paid or cancelled together. */
export interface MergedOrders {
  kind: 'pay' | 'cancel'
  parentId: string
  /** Under which the cashier knows them. */
  payParentNo: string
  orders: readonly PlatformOrder[]
}

interface MergedActions {
  toPay: (payParentNo: string) => void
  /** Settles what costs nothing. */
  settle: (parentId: string) => Promise<void>
  /** They turned out to be in another state. */
  changed: () => void
  /** The visitor has cancelled them. */
  cancelled?: () => void
}

/** An amount of 0 proves nothing: the back end itself has to say that there is nothing to pay. */
async function areFree({ parentId, orders }: MergedOrders): Promise<boolean> {
  if (!orders.every(({ callPayPrice }) => isAmount(callPayPrice) && !Number(callPayPrice))) return false
  const built = await fetchBuiltOrder(parentId).catch(() => undefined)
  return Boolean(built?.noPayment)
}

/** The orders of one checkout are paid and cancelled together, once the visitor has seen them all. */
export function useMergedOrders({ toPay, settle, changed, cancelled = changed }: MergedActions) {
  const merged = shallowRef<MergedOrders>()
  const { sending, submit } = useSubmit()
  const close = () => (merged.value = undefined)

  /** The shop learns of a payment a moment later: until then the order is neither paid again nor cancelled. */
  function isPaying(payParentNo: string): boolean {
    const isBooked = isBeingBooked(payParentNo)
    if (isBooked) showToast('支付结果确认中，请稍后再试')
    return isBooked
  }

  const show = (kind: MergedOrders['kind'], { parentId, orderParent }: PlatformOrder) =>
    submit(async () => {
      const { id = parentId, payParentNo } = orderParent ?? {}
      if (isPaying(payParentNo ?? '')) return
      const orders = await whileLoading(fetchMergedOrders(id)).catch((error) => void showToast(reasonOf(error)))
      if (!orders) return
      if (orders.length && orders.every(isUnpaid)) {
        merged.value = { kind, parentId: id, payParentNo: payParentNo ?? '', orders }
      } else {
        showToast('订单状态已更新')
        changed()
      }
    })

  const confirm = () =>
    submit(async () => {
      const { kind, parentId, payParentNo } = merged.value!
      if (isPaying(payParentNo)) return close()
      if (kind === 'pay') return (await areFree(merged.value!)) ? settle(parentId) : toPay(payParentNo)
      const areCancelled = async () =>
        (await fetchMergedOrders(parentId)).every(({ status }) => status === CANCELLED) || undefined
      await whileLoading(
        makeSure(() => cancelMergedOrders(parentId).then(() => true as const), areCancelled),
        '取消中',
        { mask: true },
      )
      close()
      cancelled()
    })

  // Who comes back from the cashier may have paid them.
  onShow(async () => {
    const before = merged.value
    if (!before) return
    const isOpen = !isBeingBooked(before.payParentNo)
    const orders = isOpen ? await fetchMergedOrders(before.parentId).catch(() => before.orders) : []
    if (merged.value === before && !(orders.length && orders.every(isUnpaid))) close()
  })

  return { merged, sending, show, confirm, close }
}
