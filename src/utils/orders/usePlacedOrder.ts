import { useClose, useCovered, useDialog, useWhileLoading } from '@/kit/page'
import { withQuery } from '@/kit/query'
import { withTimeout } from '@/kit/turns'
import { showToast } from '@/kit/ui'
import { round } from '../filters'
import { $jumpMp } from '../globalMethods/miniProgram'
import type { JumpMpOptions } from '../globalMethods/miniProgram'
import { fetchPayable } from '../marlix/orders'
import { isFree, vendorCashier, vendorOrderUrl } from '../marlix/vendorOrder'

/** Tells a visitor who is on another page that their order was placed. */
export const tellElsewhere = () => showToast('订单已提交，请到我的订单中查看', { duration: 3000 })

/** The longest wait for the record of an order that was placed. The cashier loads it again, and shows its price. */
const MAX_WAIT_MS = 5000

/**
 * Opens what follows an order that this page has just placed. A visitor who is on another page by then, perhaps after
 * tapping a notification, stays there and is asked nothing: they are told where to find the order.
 */
export function usePlacedOrder() {
  const leave = useClose()
  const isElsewhere = useCovered()
  const question = useDialog()
  const whileLoading = useWhileLoading()
  /** The page already offers another order: blocks taps on it until the cashier, or a dialog about it, has opened. */
  const whileOpening = <T>(work: Promise<T>) => whileLoading(work, undefined, { mask: true })

  /** Opens an order that an earlier attempt has placed, or that is already paid. */
  async function toOrder(url: string): Promise<void> {
    if (isElsewhere.value) return tellElsewhere()
    showToast('订单已提交')
    await leave(url)
  }

  async function toCashier(options: JumpMpOptions): Promise<void> {
    if (isElsewhere.value) return tellElsewhere()
    await whileOpening($jumpMp(options))
  }

  /**
   * Opens the vendor's cashier, or the success page if the order says that nothing is due. `due` is the amount that the
   * form has shown, in yuan: `NaN` if it didn't know. If the order costs more, the visitor is told first.
   */
  async function pay(
    type: 'room' | 'pack',
    { orderNo, hotelCode = '', due }: { orderNo: string; hotelCode?: string; due: number },
  ): Promise<void> {
    const loading = fetchPayable(type, orderNo, hotelCode).catch(() => undefined)
    const order = await whileOpening(withTimeout(loading, MAX_WAIT_MS))
    const isPaid = order ? order.paid || (type === 'room' && isFree(order.record)) : due === 0
    if (isElsewhere.value) return tellElsewhere()
    const hotel = hotelCode && { hotelCode }
    if (isPaid) return leave(withQuery('/pages/pay/pay-success', { orderNo, orderType: type, ...hotel }))
    // The form of a package that was bought in the vendor's shop shows only what is due in addition.
    const stillDue = Number(order?.due ?? due) - (Number(order?.record.shopCodeValue) || 0)
    const placed = { type, orderNo, hotelCode }
    // Not awaited: the dialogs are shown above the page, which can be used again.
    void acceptsPrice(due, stillDue).then((isAccepted) =>
      isAccepted ? toCashier(vendorCashier(placed)) : leave(vendorOrderUrl(placed)),
    )
  }

  /** If the order costs more than the form has shown, asks the visitor whether they still want to pay. */
  async function acceptsPrice(shown: number, due: number): Promise<boolean> {
    const [before, now] = [round(shown, 2), round(due, 2)]
    if (!(now > before)) return true
    const content = `订单金额为￥${now}，高于下单时显示的￥${before}。如不需要，可查看订单并取消。`
    return question({ title: '价格有变动', content, cancelText: '查看订单', confirmText: '继续支付' })
  }

  return { toOrder, toCashier, pay }
}
