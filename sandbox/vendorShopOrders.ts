import type { ShopOrder, ShopOrderResponse } from '@/pages/shopPKG/marlix/records'
import { refuse, vendor, web } from './server'
import {
  answerOf,
  askForRefund,
  cancelShopOrder,
  confirmReceipt,
  findShopOrder,
  openBox,
  send,
  sentAtOf,
} from './vendorShop/orders'
import { moment, parcelSteps } from './world'

/** The orders of the vendor's shop, and what buyers can do with them. */

type Sent = { id: string; orderNo: string }

export default [
  vendor.get<ShopOrderResponse, Sent>('/api/shop/orderDetail', ({ params, visitor }) =>
    answerOf(findShopOrder(`${params.id}`, visitor)),
  ),
  vendor.post<null, Sent>('/api/shop/cancelOrder.json', ({ params, visitor }) => {
    const order = findShopOrder(`${params.id}`, visitor)
    if (order.record.orderNo !== params.orderNo) refuse('订单号有误')
    cancelShopOrder(order)
    return null
  }),
  /** The app reports a payment that wasn't completed. Nothing changes, as groups only count members who have paid. */
  vendor.post<null, Sent>('/api/shop/cancelPay.json', ({ params, visitor }) => {
    findShopOrder(params.orderNo, visitor)
    return null
  }),
  vendor.post<null, Sent>('/api/shop/confirmRece', ({ params, visitor }) => {
    confirmReceipt(findShopOrder(params.orderNo, visitor))
    return null
  }),
  vendor.get<null, Sent>('/api/shop/boxSplitOrder', ({ params, visitor }) => {
    openBox(findShopOrder(`${params.id}`, visitor))
    return null
  }),
  vendor.post<null, Sent & Parameters<typeof askForRefund>[1]>('/api/shop/oderRefund.json', ({ params, visitor }) => {
    askForRefund(findShopOrder(params.orderNo, visitor), params)
    return null
  }),
  /** The carrier only responds if the request has the buyer's phone number. */
  vendor.get<
    { deliveryMessage: { data: { context: string; time: string }[] } },
    { deliverNo: string; deliveryCode: string; phone: string }
  >('/api/shop/deliveryMessageItemAjax', ({ params: { deliverNo, phone } }) => {
    if (!deliverNo || !phone) refuse('未查询到物流信息，请核对单号')
    const steps = parcelSteps(sentAtOf(deliverNo) ?? moment(-1, '16:20:09'))
    return { deliveryMessage: { data: steps.map(({ status, time }) => ({ context: status, time })).reverse() } }
  }),

  /** For tests: changes an order of the vendor's shop. `sent` hands the goods to the carrier. */
  web.post<null, Partial<ShopOrder> & { id: string; sent?: boolean }>(
    'sandbox/vendorShopOrder',
    ({ params: { id, sent, ...fields } }) => {
      const order = findShopOrder(id)
      if (sent) send(order)
      Object.assign(order.record, fields)
      return null
    },
  ),
]
