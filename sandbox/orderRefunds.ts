import { orderStates, productKinds } from '@/components/shop/orderDictionary'
import type { RefundApplication, RefundProgress, RefundStep } from '@/pages/myPKG/order/api'
import { destinationMoment, destinationTime } from '@/utils/dates'
import { payBack } from './payments/trades'
import { features, refuse, state, visitors } from './server'
import { markCoupon } from './shop/coupons'
import type { ShopOrder } from './shop/newOrder'
import { findOrder, ordersOf, shopOrders } from './shop/orders'
import { giveBack } from './shop/products'
import { moment } from './world'

/** Refunds of orders at the operator's shop: the visitor requests one, the store agrees, the money goes back. */

const { REFUND_REQUESTED, REFUNDING, REFUNDED } = orderStates
/** The order states that allow a refund, by the kind of product. */
const returnable: Record<string, number[]> = {
  [productKinds.TICKET]: [orderStates.TICKET_READY, orderStates.TICKET_EXPIRED],
  [productKinds.VOUCHER]: [orderStates.VOUCHER_READY],
  [productKinds.HOTEL]: [orderStates.ROOM_PENDING, orderStates.ROOM_READY],
  [productKinds.GOODS]: [orderStates.GOODS_PENDING, orderStates.GOODS_SENT],
  [productKinds.TOUR]: [orderStates.VOUCHER_READY],
}
/** The store decides after a minute, if it has to; the bank takes a few seconds. */
const ANSWER_MS = 60_000
const BANK_MS = 5000

/** The states of orders before a refund was requested. If the visitor withdraws the request, the state returns. */
const before = state<Record<string, number>>('statesBeforeRefund', () => ({}))

function agree(order: ShopOrder): void {
  order.status = REFUNDING
  order.agreedAt = moment()
  setTimeout(() => {
    if (order.status !== REFUNDING) return
    order.status = REFUNDED
    order.refundedAt = moment()
    payBack(order.orderParent!.payParentNo!, order.owner, order.paidPrice)
    giveBack([order.purchase])
    returnCoupon(order)
  }, BANK_MS)
}

/** Returns a coupon to the visitor once everything bought with it has been refunded. */
function returnCoupon({ owner, parentId, couponId }: ShopOrder): void {
  const visitor = visitors.value.find(({ id }) => id === owner)
  if (!couponId || !visitor) return
  const checkout = ordersOf(visitor).filter((order) => order.parentId === parentId)
  if (checkout.every(({ status }) => status === REFUNDED)) markCoupon(visitor, couponId, '1')
}

/** The steps of a refund so far, the newest first. */
function stepsOf(order: ShopOrder): RefundStep[] {
  const { orderId, status, refundApply, callPayPrice, businessTypeId } = order
  const { refundApplyTime, reason } = refundApply!
  /** For refunds from before the sandbox started. */
  const after = (minutes: number) =>
    destinationMoment(Math.min(Date.now(), destinationTime(refundApplyTime ?? '') + minutes * 60_000))
  // Otherwise the visitor has requested the refund.
  const isRefused = businessTypeId === productKinds.HOTEL && status === REFUNDING && !before.value[orderId]
  return [
    {
      title: '退款成功',
      content: `¥${(callPayPrice ?? 0) / 100} 已原路退回，请留意到账通知`,
      operateTime: order.refundedAt ?? after(95),
      isDue: status === REFUNDED,
    },
    {
      title: isRefused ? '酒店拒绝预订' : '商家同意退款',
      content: '款项将在1至3个工作日内原路退回',
      operateTime: order.agreedAt ?? after(80),
      isDue: status !== REFUND_REQUESTED,
    },
    { title: '提交退款申请', content: reason || '未填写原因', operateTime: refundApplyTime, isDue: true },
  ]
    .filter(({ isDue }) => isDue)
    .map(({ title, content, operateTime }) => ({ title, content, operateTime }))
}

export default [
  features.post<null, RefundApplication>('/order/refund/orderRefundApply', ({ params, visitor }) => {
    const { orderId, reason, imageUrls } = params
    const order = findOrder(visitor, orderId)
    if (order.status === REFUND_REQUESTED || order.status === REFUNDING) refuse('退款申请已提交，请勿重复申请')
    if (!order.returnSet || !returnable[order.businessTypeId]?.includes(order.status)) refuse('该订单无法退款')
    before.value[orderId] = order.status
    order.refundApply = { refundId: `TK${Date.now()}`, reason, imageUrls, refundApplyTime: moment() }
    order.status = REFUND_REQUESTED
    if (order.returnSet === 1) agree(order)
    else setTimeout(() => order.status === REFUND_REQUESTED && agree(order), ANSWER_MS)
    return null
  }),
  features.post<null, { orderId: string }>('/order/refund/cancelRefundApply', ({ params, visitor }) => {
    const order = findOrder(visitor, params.orderId)
    if (order.status !== REFUND_REQUESTED) refuse('退款已在处理中，无法取消')
    order.status = before.value[order.orderId] ?? returnable[order.businessTypeId]![0]!
    order.refundApply = null
    return null
  }),
  features.post<RefundProgress | null, { orderId: string }>('/order/refund/queryRefundApply', ({ params, visitor }) => {
    const order = findOrder(visitor, params.orderId)
    if (!order.refundApply) return null
    const [{ title, operateTime } = {}] = stepsOf(order)
    return { title, refundDelTime: operateTime }
  }),
  features.post<RefundStep[], { refundId: string }>('/order/refund/queryRefundApplyHistory', ({ params, visitor }) => {
    const order = shopOrders.value.find(
      ({ owner, refundApply }) => owner === visitor.id && refundApply?.refundId === params.refundId,
    )
    return stepsOf(order ?? refuse('退款单不存在'))
  }),
]
