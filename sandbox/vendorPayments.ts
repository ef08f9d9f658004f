import type { VendorPayWay } from '@/pages/pay/api'
import { collect } from './payments/collect'
import { signedPayment } from './payments/trades'
import { address, refuse, state, vendor, web, type Visitor } from './server'
import { findVendorOrder } from './vendorOrders/kinds'
import payPage from './web/pay.html?raw'

/** Paying at the vendor, whatever was ordered. */

/** What was begun to be paid, by the number of the payment. */
const begun = state<Record<string, string>>('vendorPayments', () => ({}))
const orderOf = (id: string) => begun.value[id] ?? refuse('支付单不存在')

interface PayRequest {
  payType: string
  crsNo: string
}

/** Answers what the platform is to collect, or the address of a web page. */
function begin({ params: { payType, crsNo }, visitor }: { params: PayRequest; visitor: Visitor }): string {
  const { amount, checkUnpaid } = findVendorOrder(crsNo, visitor)
  checkUnpaid()
  const id = crypto.randomUUID()
  begun.value[id] = crsNo
  if (payType !== 'wechat_mini_app') return address(`vendor/pay/${id}`)
  return JSON.stringify(signedPayment(id, amount))
}

export default [
  vendor.get<VendorPayWay[]>('/api/pay/getPay.json', () => [
    { payType: 'wechat_mini_app' },
    { payType: 'wechat_h5' },
    { payType: 'h5_alipay' },
  ]),
  vendor.get<string, PayRequest>('/api/pay/pay', begin),
  vendor.post<string, PayRequest>('/api/shop/pay.json', begin),

  /** Where the payment's own page is a web page, on which anybody can pay. */
  web.get<never, { id: string }>('vendor/pay/:id', ({ params }) => {
    const { amount } = findVendorOrder(orderOf(params.id))
    const page = payPage.replace('{amount}', amount.toFixed(2)).replace('{id}', params.id)
    return new Response(page, { headers: { 'Content-Type': 'text/html; charset=utf-8' } })
  }),
  /** Plays the bank: takes the money, also for the platform. */
  web.post<null, { id: string }>('sandbox/payment', ({ params }) => {
    if (!collect(params.id)) findVendorOrder(orderOf(params.id)).pay()
    return null
  }),
]
