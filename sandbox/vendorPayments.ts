import type { VendorPayWay } from '@/pages/pay/api'
import type { SignedPayment } from '@/utils/payment'
import { address, refuse, state, vendor, web } from './server'
import { findOrder, pay } from './tickets/orders'
import payPage from './web/pay.html?raw'

/** Paying at the vendor. Later kinds of orders join in `findPayable`. */

interface Payable {
  amount: number
  pay: () => void
}

function findPayable(orderNo: string): Payable {
  const { record } = findOrder(orderNo)
  return { amount: record.totalPrice, pay: () => pay(orderNo) }
}

/** What was begun to be paid, by the number of the payment. */
const begun = state<Record<string, string>>('vendorPayments', () => ({}))
const orderOf = (id: string) => begun.value[id] ?? refuse('支付单不存在')

export default [
  vendor.get<VendorPayWay[]>('/api/pay/getPay.json', () => [
    { payType: 'wechat_mini_app' },
    { payType: 'wechat_h5' },
    { payType: 'h5_alipay' },
  ]),
  vendor.get<string, { payType: string; crsNo: string }>('/api/pay/pay', ({ params, visitor }) => {
    const { record } = findOrder(params.crsNo, visitor)
    if (record.sta === 'X') refuse('订单已取消，无法支付')
    if (record.paySta !== '0') refuse('订单已支付，请勿重复支付')
    const id = crypto.randomUUID()
    begun.value[id] = params.crsNo
    if (params.payType !== 'wechat_mini_app') return address(`vendor/pay/${id}`)
    return JSON.stringify({
      timeStamp: `${Math.floor(Date.now() / 1000)}`,
      nonceStr: id.slice(0, 8),
      package: `prepay_id=${id}`,
      signType: 'RSA',
      paySign: 'sandbox',
      tryOut: { id, amount: record.totalPrice },
    } satisfies SignedPayment)
  }),

  /** Where the payment's own page is a web page, on which anybody can pay. */
  web.get<never, { id: string }>('vendor/pay/:id', ({ params }) => {
    const { amount } = findPayable(orderOf(params.id))
    const page = payPage.replace('{amount}', amount.toFixed(2)).replace('{id}', params.id)
    return new Response(page, { headers: { 'Content-Type': 'text/html; charset=utf-8' } })
  }),
  /** Plays the bank: takes the money. */
  web.post<null, { id: string }>('sandbox/payment', ({ params }) => {
    findPayable(orderOf(params.id)).pay()
    return null
  }),
]
