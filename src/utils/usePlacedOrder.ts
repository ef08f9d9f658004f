import { useClose, useCovered } from '@/kit/page'
import { withQuery } from '@/kit/query'
import { showToast } from '@/kit/ui'
import { $jumpMp } from './globalMethods/miniProgram'
import type { JumpMpOptions } from './globalMethods/miniProgram'
import { fetchPayable } from './marlix/orders'
import { isFree, vendorOrderUrl } from './marlix/vendorOrder'

/** Tells a visitor who is on another page that their order was placed. */
export const tellElsewhere = () => showToast('订单已提交，请到我的订单中查看', { duration: 3000 })

/**
 * Opens what follows an order that this page has just placed. A visitor who is on another page by then, perhaps after
 * tapping a notification, stays there and is asked nothing: they are told where to find the order.
 */
export function usePlacedOrder() {
  const leave = useClose()
  const isElsewhere = useCovered()

  /** Opens an order that an earlier attempt has placed, or that is already paid. */
  async function toOrder(url: string, message = '订单已提交'): Promise<void> {
    if (isElsewhere.value) return tellElsewhere()
    showToast(message)
    await leave(url)
  }

  async function toCashier(options: JumpMpOptions): Promise<void> {
    if (isElsewhere.value) return tellElsewhere()
    await $jumpMp(options)
  }

  /**
   * Opens the vendor's cashier, or the success page if the order says that nothing is due. `due` is used if the order
   * can't be loaded.
   */
  async function pay(
    type: 'room' | 'pack',
    { orderNo, hotelCode = '', due }: { orderNo: string; hotelCode?: string; due: number },
  ): Promise<void> {
    const isPaid = await fetchPayable(type, orderNo, hotelCode).then(
      ({ paid, record }) => paid || (type === 'room' && isFree(record)),
      () => !due,
    )
    if (isElsewhere.value) return tellElsewhere()
    const hotel = hotelCode && { hotelCode }
    if (isPaid) return leave(withQuery('/pages/pay/pay-success', { orderNo, orderType: type, ...hotel }))
    // Not awaited: the dialog is shown above the page, which can be used again.
    void $jumpMp({
      url: withQuery('/pages/pay/marlix', { orderNo, type, ...hotel }),
      orderdUrl: vendorOrderUrl({ type, orderNo, hotelCode }),
    })
  }

  return { toOrder, toCashier, pay }
}
