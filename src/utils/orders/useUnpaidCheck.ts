import { useDialog } from '@/kit/page'
import { showToast } from '@/kit/ui'
import { isBeingBooked, isBeingCharged, mayBePaid } from './payment'

/** Returns whether a payment of the order is still being made or booked, and tells the visitor if so. */
export function tellBooking(payNumber: string): boolean {
  const isPending = isBeingBooked(payNumber) || isBeingCharged(payNumber)
  if (isPending) showToast('支付结果确认中，请稍后再试')
  return isPending
}

/**
 * Returns a function that shows the visitor that the outcome of a payment is unknown. Anyone who takes it for a failure
 * would pay twice.
 */
export function useUnclearPayment(): (advice?: string) => void {
  const question = useDialog()
  return (advice = '请稍后再查看') => {
    const content = `网络不给力，暂时无法确认是否支付成功。${advice}，以免重复支付。`
    void question({ title: '提示', content, showCancel: false })
  }
}

/**
 * Returns a function that checks whether an order may be paid or cancelled, for an order that was just loaded and looks
 * unpaid. The seller learns of a payment a moment later, so a visitor who has been at the cashier in another app is
 * asked whether they have paid. Only a clear no counts as unpaid.
 */
export function useUnpaidCheck(): (payNumber: string) => Promise<boolean> {
  const question = useDialog()
  return async (payNumber) => {
    if (tellBooking(payNumber)) return false
    if (!mayBePaid(payNumber)) return true
    const content = '支付结果可能稍有延迟，请确认您是否已经支付该订单'
    return question({ title: '提示', content, cancelText: '已支付', confirmText: '未支付' })
  }
}
