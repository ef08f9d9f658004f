import { withQuery } from '@/kit/query'
import { showToast } from '@/kit/ui'
import { $jumpMp } from './globalMethods/miniProgram'
import { $getPage } from './globalMethods/pages'
import { fetchPayable } from './marlix/orders'
import { isFree, orderAddress } from './marlix/vendorOrder'

/**
 * Leads on from an order that was just placed at the vendor: to the cashier, or to the end of a payment where the order
 * says that nothing is due. `due` counts where it can't be asked. `leave` is the page's `useClose`.
 */
export async function payPlacedOrder(
  type: 'room' | 'pack',
  { orderNo, hotelCode = '', due }: { orderNo: string; hotelCode?: string; due: number },
  leave: (url: string) => Promise<void>,
): Promise<void> {
  const page = $getPage()
  const isPaid = await fetchPayable(type, orderNo, hotelCode).then(
    ({ paid, record }) => paid || (type === 'room' && isFree(record)),
    () => !due,
  )
  const hotel = hotelCode && { hotelCode }
  if ($getPage() !== page) return showToast('订单已提交，请到我的订单中查看', { duration: 3000 })
  if (isPaid) return leave(withQuery('/pages/pay/pay-success', { orderNo, orderType: type, ...hotel }))
  // The question stands above the page, which is free again.
  void $jumpMp({
    url: withQuery('/pages/pay/marlix', { orderNo, type, ...hotel }),
    orderdUrl: orderAddress({ type, orderNo, hotelCode }),
  })
}
