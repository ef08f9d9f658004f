import { getStorage } from '@/kit/storage'
import { useStore } from '@/store'
import { serverNow } from '@/utils/dates'
import { config, mxGet, mxPost } from '@/utils/marlix'
import { toPayable } from './vendorOrder'
import type { PayableOrder, VendorOrderRecord, VendorOrderType } from './vendorOrder'

/** What the vendor's cashier asks. */

const { appid, componentAppid, equipment } = config
const openid = () => getStorage<string>('openid') ?? ''

/** Shop orders, and rooms, may be wrapped once more. */
type OrderAnswer = VendorOrderRecord & {
  shopOrder?: VendorOrderRecord | null
  resultInfo?: { order?: VendorOrderRecord | null } | null
}

export async function fetchPayable(type: VendorOrderType, orderNo: string, hotelCode: string): Promise<PayableOrder> {
  const query = {
    ...{ orderNo, orderCode: orderNo, mxRsvNo: orderNo, id: orderNo },
    ...{ hotelCode: config.hotelCode, componentAppid, appid, equipment },
  }
  const answer = await {
    room: () => mxGet<OrderAnswer>('/api/hotel/product/showOrder', query),
    shop: () => mxGet<OrderAnswer>('/api/shop/orderDetail', query),
    ticket: () => mxPost<OrderAnswer>('/api/hotel/queryOrder.json', query),
    pack: () => mxGet<OrderAnswer>('/api/snow/queryOrderDetail.json', query),
  }[type]()
  return toPayable(type, answer.shopOrder ?? answer.resultInfo?.order ?? answer, { orderNo, hotelCode }, serverNow())
}

/** A way in which the vendor lets an order be paid: "wechat_mini_app", "wechat_h5", "h5_alipay". */
export interface VendorPayWay {
  payType: string
}

export const fetchPayWays = ({ type, payNumber, hotelCode }: Pick<PayableOrder, 'type' | 'payNumber' | 'hotelCode'>) =>
  mxGet<VendorPayWay[]>('/api/pay/getPay.json', {
    ...{ orderNo: payNumber, mxRsvNo: payNumber, hotelCode: hotelCode || config.hotelCode, payScene: type },
    ...{ openid: openid(), appid, channel: 'WECHAT' },
  })

/** Begins a payment. The answer is JSON text of the platform's signed parameters, or the address of a web page. */
export function startPayment({ type, payNumber, hotelCode, record }: PayableOrder, payType: string): Promise<string> {
  const payment = { payType, crsNo: payNumber, appid, openid: openid(), channel: 'WECHAT' }
  const booked = { componentAppid, hotelCode }
  switch (type) {
    case 'shop':
      return mxPost<string>('/api/shop/pay.json', {
        ...{ ...payment, orderNo: record.orderNo, subject: record.listShopOrderItem?.[0]?.goodsName },
      })
    case 'ticket':
      return mxGet<string>('/api/pay/pay', { ...payment, ...booked, orderType: 'ticket' })
    case 'pack':
      return mxGet<string>('/api/pay/pay', { ...payment, ...booked, orderType: 'hotel' })
    default:
      return mxGet<string>('/api/pay/pay', payment)
  }
}

/** Ends the payment of somebody who was to join a group purchase. */
export const cancelGroupPayment = ({ record }: PayableOrder) =>
  mxPost(`/api/shop/cancelPay.json?orderNo=${encodeURIComponent(record.orderNo ?? '')}`)

export function cancelOrder({ type, record, number }: PayableOrder): Promise<unknown> {
  switch (type) {
    case 'shop':
      return mxPost('/api/shop/cancelOrder.json', {
        ...{ id: record.id, hotelGroupId: config.hotelGroupId, __paramsKey: 'queryParams' },
      })
    case 'ticket':
      return mxGet('/api/hotel/cancelOrder.json', { mainOrderCode: number })
    default:
      return mxPost('/api/hotel/product/cancelOrderNew.json', {
        cancelOrderInfoRQ: { mxRsvNo: number, forceCancel: true },
        srcHotelGroupCode: record.hotelGroupCode,
        hotelCode: record.hotelCode,
        memberToken: useStore().mxUserInfo.memberToken,
        ...{ operationType: 'Cancel', appid, openid: openid() },
      })
  }
}
