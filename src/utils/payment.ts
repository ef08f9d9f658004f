import { requestPlatformPayment } from '@/kit/wechat'
import type { PlatformPayment } from '@/kit/wechat'
import { showDialog } from '@/kit/ui'
import { settings } from '@/settings'
import { $http } from '@/utils/http'

/** What the messaging platform is asked to collect, signed by a pay service and passed on as it stands. */
export interface SignedPayment extends PlatformPayment {
  /** Only the sandbox names its payments, so that a browser can play the platform's part. Amount in yuan. */
  tryOut?: { id: string; amount: number }
}

/**
 * Lets the messaging platform collect a payment. Resolves once the visitor has paid. A rejection doesn't prove that
 * they haven't: an answer can get lost, so ask for the order before you say so.
 */
export async function requestPayment(signed: SignedPayment): Promise<void> {
  if (!signed.tryOut) return requestPlatformPayment(signed)
  const { id, amount } = signed.tryOut
  const agreed = await showDialog({
    title: '微信支付（模拟）',
    content: `￥${amount.toFixed(2)}`,
    confirmText: '确认支付',
  })
  if (!agreed) throw undefined
  await $http.ask(`${settings.ROOT}/sandbox/payment`, { id })
}
