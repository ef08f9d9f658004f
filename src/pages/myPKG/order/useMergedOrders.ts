import { shallowRef } from 'vue'
import { cancelMergedOrders, fetchMergedOrders } from '@/components/shop/orders'
import type { PlatformOrder } from '@/components/shop/orders'
import { onShow } from '@/kit/page'
import { showToast, whileLoading } from '@/kit/ui'
import { makeSure } from '@/utils/lostAnswers'
import { isBeingBooked } from '@/utils/payment'
import { reasonOf } from '@/utils/tellFailure'
import { useSubmit } from '@/utils/useSubmit'
import { isUnpaid } from './orderRules'

/** All orders of a checkout, which are about to be paid or cancelled together. */
export interface MergedOrders {
  kind: 'pay' | 'cancel'
  parentId: string
  /** Under which the cashier knows them. */
  payParentNo: string
  orders: readonly PlatformOrder[]
}

const CANCELLED = 2

/**
 * The orders of one checkout are paid and cancelled together, once the visitor has seen them all. `changed` runs where
 * they turn out to be in another state, `cancelled` when the visitor has cancelled them.
 */
export function useMergedOrders(toPay: (payParentNo: string) => void, changed: () => void, cancelled = changed) {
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
      if (kind === 'pay') return toPay(payParentNo)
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
