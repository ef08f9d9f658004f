import type { VendorPayMethod } from '@/pages/pay/api'
import { collect } from './payments/collect'
import { signedPayment } from './payments/trades'
import { address, refuse, state, vendor, web, type Visitor } from './server'
import { findVendorOrder } from './vendorOrders/kinds'
import payPage from './web/pay.html?raw'

/** Payments at the vendor, for all kinds of orders. */

/** The orders whose payment has begun, by the number of the payment. */
const begun = state<Record<string, string>>('vendorPayments', () => ({}))
const orderOf = (id: string) => begun.value[id] ?? refuse('支付单不存在')

interface PayRequest {
  payType: string
  crsNo: string
}

/** Returns the payment for the messaging platform to collect, or the URL of a web page for it. */
function begin({ params: { payType, crsNo }, visitor }: { params: PayRequest; visitor: Visitor }): string {
  const { amount, checkUnpaid } = findVendorOrder(crsNo, visitor)
  checkUnpaid()
  const id = crypto.randomUUID()
  begun.value[id] = crsNo
  if (payType !== 'wechat_mini_app') return address(`vendor/pay/${id}`)
  return JSON.stringify(signedPayment(id, amount))
}

export default [
  vendor.get<VendorPayMethod[]>('/api/pay/getPay.json', () => [
    { payType: 'wechat_mini_app' },
    { payType: 'wechat_h5' },
    { payType: 'h5_alipay' },
  ]),
  vendor.get<string, PayRequest>('/api/pay/pay', begin),
  vendor.post<string, PayRequest>('/api/shop/pay.json', begin),

  /** The web page for a payment. Anybody can pay there. */
  web.get<never, { id: string }>('vendor/pay/:id', ({ params }) => {
    const { amount } = findVendorOrder(orderOf(params.id))
    const page = payPage.replace('{amount}', amount.toFixed(2)).replace('{id}', params.id)
    return new Response(page, { headers: { 'Content-Type': 'text/html; charset=utf-8' } })
  }),
  /** Simulates the bank: takes the money, also for the messaging platform. */
  web.post<null, { id: string }>('sandbox/payment', ({ params }) => {
    if (!collect(params.id)) findVendorOrder(orderOf(params.id)).pay()
    return null
  }),
]
