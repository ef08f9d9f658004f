import { getStorage } from '@/kit/storage'
import { config, mxGet, mxPost } from '@/utils/marlix/client'
import { listOf } from '@/utils/requests/oddAnswers'
import type { PayableOrder } from '@/utils/marlix/vendorOrder'

/** The requests of the vendor's cashier. */

const { appid, componentAppid } = config
const openid = () => getStorage<string>('openid') ?? ''

/** A payment method that the vendor offers: "wechat_mini_app", "wechat_h5", "h5_alipay". */
export interface VendorPayMethod {
  payType: string
}

export async function fetchPayWays({
  type,
  payNumber,
  hotelCode,
}: Pick<PayableOrder, 'type' | 'payNumber' | 'hotelCode'>): Promise<VendorPayMethod[]> {
  const offered = await mxGet<VendorPayMethod[]>('/api/pay/getPay.json', {
    orderNo: payNumber,
    mxRsvNo: payNumber,
    hotelCode: hotelCode || config.hotelCode,
    payScene: type,
    openid: openid(),
    appid,
    channel: 'WECHAT',
  })
  return listOf(offered)
}

/** Begins a payment. Resolves with the platform's signed parameters as JSON, or with the URL of a web page. */
export function startPayment({ type, payNumber, hotelCode, record }: PayableOrder, payType: string): Promise<string> {
  const payment = { payType, crsNo: payNumber, appid, openid: openid(), channel: 'WECHAT' }
  const booked = { componentAppid, hotelCode }
  switch (type) {
    case 'shop':
      return mxPost<string>('/api/shop/pay.json', {
        ...payment,
        orderNo: record.orderNo,
        subject: record.listShopOrderItem?.[0]?.goodsName,
      })
    case 'ticket':
      return mxGet<string>('/api/pay/pay', { ...payment, ...booked, orderType: 'ticket' })
    case 'pack':
      return mxGet<string>('/api/pay/pay', { ...payment, ...booked, orderType: 'hotel' })
    default:
      return mxGet<string>('/api/pay/pay', payment)
  }
}

/** Cancels the payment for a group buy. */
export const cancelGroupPayment = ({ record }: PayableOrder) =>
  mxPost(`/api/shop/cancelPay.json?orderNo=${encodeURIComponent(record.orderNo ?? '')}`)
