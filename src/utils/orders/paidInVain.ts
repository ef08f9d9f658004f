import { showDialog } from '@/kit/ui'

/**
 * Call after the success page of a payment has opened: the order may have been cancelled while the platform's window was
 * open. If so, tells the visitor on the page that they see by then. `isCancelled` must be certain: an order still looks
 * unpaid for a moment after it was paid.
 */
export async function tellIfCancelled(isCancelled: () => Promise<boolean>): Promise<void> {
  if (!(await isCancelled().catch(() => false))) return
  const content = '订单已取消，但您的款项已支付。请联系客服办理退款。'
  await showDialog({ title: '提示', content, showCancel: false })
}
