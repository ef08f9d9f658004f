import { withTimeout } from '@/kit/turns'
import { showDialog } from '@/kit/ui'

/** The longest wait for the order's state: the visitor has paid, and wants to see that. */
const MAX_WAIT_MS = 3000

/**
 * Call after a payment: the order may have been cancelled while the platform's window was open. If so, tells the visitor,
 * also on another page, and resolves with true. `isCancelled` must be certain: an order still looks unpaid for a moment
 * after it was paid.
 */
export async function tellIfCancelled(isCancelled: () => Promise<boolean>): Promise<boolean> {
  const check = isCancelled().catch(() => false)
  if (!(await withTimeout(check, MAX_WAIT_MS))) return false
  const content = '订单已取消，但您的款项已支付。请联系客服办理退款。'
  await showDialog({ title: '提示', content, showCancel: false })
  return true
}
