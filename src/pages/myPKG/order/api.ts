import { settings } from '@/settings'
import { $http } from '@/utils/http'

/** What the pages of the platform's orders ask. Money is in fen. */

/** An order that the back end has accepted and now builds. */
export interface BuiltOrder {
  /** "-1" failed, 0 not ready yet, 1 ready; as a number or as text. */
  flag?: string | number | null
  message?: string | null
  /** It costs nothing. */
  noPayment?: boolean | null
  /** Under which the pay service knows the order. */
  payParentNo?: string | null
}

export const fetchBuiltOrder = (orderId: string) =>
  $http.load<BuiltOrder>(`${settings.TQV_API}/order/query/queryAsynOrder`, { orderId })

/** Settles an order that costs nothing. */
export const settleFreeOrder = (orderId: string) =>
  $http.ask(`${settings.TQV_API}/order/order/payBack`, { parentId: orderId })

export const withdrawRefund = (orderId: string) =>
  $http.ask(`${settings.TQV_API}/order/refund/cancelRefundApply`, { orderId })

export const confirmReceipt = (orderId: string) =>
  $http.ask(`${settings.TQV_API}/order/order/confirmReceipt`, { orderId })

/** What the pay service knows of a payment. */
export interface Trade {
  /** The messaging platform's number of it. */
  payOrderId?: string | null
  /** The order's id where it was ordered. */
  outSubOrderId?: string | null
  /** 20: a recharge; 6 and 7: a room. */
  businessTypeId?: number | string | null
}

/** Asks by the order's id, or by the messaging platform's number of the payment. */
export const fetchTrade = (query: { outSubOrderId: string } | { paySubOrderId: string }) =>
  $http.ask<Trade>(`${settings.PAY}/order/queryOrderTradeInfo`, query)
