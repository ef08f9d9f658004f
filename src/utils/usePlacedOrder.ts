import { useClose, useCovered } from '@/kit/page'
import { withQuery } from '@/kit/query'
import { showToast } from '@/kit/ui'
import { $jumpMp } from './globalMethods/miniProgram'
import type { JumpMpOptions } from './globalMethods/miniProgram'
import { fetchPayable } from './marlix/orders'
import { isFree, orderAddress } from './marlix/vendorOrder'

/** For who is on another page when their order has been placed. */
export const tellElsewhere = () => showToast('订单已提交，请到我的订单中查看', { duration: 3000 })

/**
 * Leads on from an order that this page has just placed. Whoever is elsewhere by then, led there by a notification perhaps,
 * is asked nothing on that page, and stays there: they read where the order is.
 */
export function usePlacedOrder() {
  const leave = useClose()
  const isElsewhere = useCovered()

  /** For an order that an earlier try has placed, or that is paid already. */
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
   * To the vendor's cashier, or to the end of a payment where the order says that nothing is due. `due` counts where it
   * can't be asked.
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
    // The question stands above the page, which is free again.
    void $jumpMp({
      url: withQuery('/pages/pay/marlix', { orderNo, type, ...hotel }),
      orderdUrl: orderAddress({ type, orderNo, hotelCode }),
    })
  }

  return { toOrder, toCashier, pay }
}
