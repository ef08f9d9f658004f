import { orderStates, refundStates } from '@/components/shop/orderDictionary'
import { fetchMergedOrders, fetchOrder } from '@/components/shop/orders'
import { settings } from '@/settings'
import { $http } from '@/utils/requests/http'
import { recoverIfLost } from '@/utils/requests/lostAnswers'
import { listOf } from '@/utils/requests/oddAnswers'

/** The requests of the pages for the platform's orders. Money is in fen. */

/** Whether the back end has built an order: its `flag`. */
export const buildStates = { FAILED: -1, PENDING: 0, READY: 1 } as const

/** An order that the back end has accepted and now builds. */
export interface BuiltOrder {
  /** See `buildStates`. May be a string. */
  flag?: string | number | null
  message?: string | null
  /** The order costs nothing. */
  noPayment?: boolean | null
  /** The order's number at the pay service. */
  payParentNo?: string | null
}

/** Set `hideToast` if the caller can go on without a response. */
export const fetchBuiltOrder = (orderId: string, hideToast = false) =>
  $http.load<BuiltOrder>(`${settings.TQV_API}/order/query/queryAsynOrder`, { orderId }, { custom: { hideToast } })

/** Orders up to this `status` are unpaid, or were cancelled before they were paid. */
const LAST_UNPAID = orderStates.PAYMENT_FAILED

/** Settles a checkout that costs nothing. If the response is lost, the status of its orders shows the outcome. */
export const settleFreeOrder = (parentId: string) =>
  recoverIfLost(
    () => $http.ask(`${settings.TQV_API}/order/order/payBack`, { parentId }).then(() => true),
    async () => {
      const orders = await fetchMergedOrders(parentId)
      return (orders.length && orders.every(({ status }) => status > LAST_UNPAID)) || undefined
    },
  )

/** Changes an order. If the response is lost, the order's status shows whether that worked. */
const change = (name: string, orderId: string, isDone: (status: number) => boolean) =>
  recoverIfLost(
    () => $http.ask(`${settings.TQV_API}/order/${name}`, { orderId }).then(() => true),
    async () => isDone((await fetchOrder(orderId)).status) || undefined,
  )

export const withdrawRefund = (orderId: string) =>
  change('refund/cancelRefundApply', orderId, (status) => !refundStates.includes(status))

export const confirmReceipt = (orderId: string) =>
  change('order/confirmReceipt', orderId, (status) => status === orderStates.GOODS_RECEIVED)

/** The pay service's record of a payment. */
export interface Trade {
  /** The messaging platform's number of the payment. */
  payOrderId?: string | null
  /** The order's id at the service that took the order. */
  outSubOrderId?: string | null
  /** 20: a recharge; 6 and 7: a room. */
  businessTypeId?: number | string | null
}

/** Loads a payment by the order's id, or by the messaging platform's number of the payment. */
export const fetchTrade = (query: { outSubOrderId: string } | { paySubOrderId: string }) =>
  $http.ask<Trade>(`${settings.PAY}/order/queryOrderTradeInfo`, query)

/* ---------- parcels and refunds ---------- */

/** A place or state of a parcel, with its time. */
export interface ParcelStep {
  status?: string | null
  time?: string | null
}

/** The carrier asks for the buyer's phone number too. */
export const fetchParcel = async (numberCode: string, phone?: string): Promise<ParcelStep[]> =>
  listOf(await $http.ask<ParcelStep[]>(`${settings.TQV_API}/fundamental/express/queryExpress`, { numberCode, phone }))

/** The current state of a refund. */
export interface RefundProgress {
  title?: string | null
  refundDelTime?: string | null
}

/** Resolves without data if the order has no refund. */
export const fetchRefundProgress = (orderId: string) =>
  $http.ask<RefundProgress>(`${settings.TQV_API}/order/refund/queryRefundApply`, { orderId })

/** A step in the handling of a refund. */
export interface RefundStep {
  title?: string | null
  content?: string | null
  operateTime?: string | null
}

export const fetchRefundSteps = async (refundId: string): Promise<RefundStep[]> =>
  listOf(await $http.ask<RefundStep[]>(`${settings.TQV_API}/order/refund/queryRefundApplyHistory`, { refundId }))

export interface RefundApplication {
  orderId: string
  reason: string
  imageUrls: string[]
}

export const applyForRefund = (application: RefundApplication) =>
  $http.ask(`${settings.TQV_API}/order/refund/orderRefundApply`, { ...application })

/** Loads what a visitor earns if the product is bought through their link, in fen. */
export const fetchShareAmount = (id: string) =>
  $http.ask<number>(`${settings.TQV_API}/product/base/queryShareAmount`, { id })
