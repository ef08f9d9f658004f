/*
 * Keeps the list of the shop's orders and moves each one from unpaid to paid and on to ready, or
 * to cancelled. Reads go through `current`, which first cancels what was left unpaid too long, so
 * lateness takes effect on a read and not by a timer. Orders with the same `parentId` form one
 * checkout and are paid together. Payment reaches `settle` from the `pay` function in
 * `payableCheckouts` or, if the sum is zero, from `settleFree`; `settle` then starts the timers
 * that issue tickets and send goods.
 */
import { orderStates, productKinds, status as statusNames, unpaidStates } from '@/components/shop/orderDictionary'
import type { BusinessType } from '@/components/shop/products'
import type { PayableOrder } from '../payments/payableOrder'
import { refuse, state, visitors, type Visitor } from '../server'
import { minutes, moment } from '../world'
import { markCoupon } from './coupons'
import { issueCodes, type ShopOrder } from './newOrder'
import { pastOrders } from './pastOrders'
import { giveBack, productOf } from './products'

/** The orders of the operator's shop, in all their states. */

export type { ShopOrder }

const { CANCELLED, TICKET_PENDING, TICKET_READY, TICKET_USED, TICKET_EXPIRED, VOUCHER_READY, VOUCHER_USED } =
  orderStates
const { ROOM_PENDING, ROOM_READY, ROOM_USED, GOODS_PENDING, GOODS_SENT, GOODS_RECEIVED } = orderStates

/** The states of each kind of order: paid, ready to be used, done. */
export const course: Record<BusinessType, { paid: number; ready: number; done: number }> = {
  [productKinds.TICKET]: { paid: TICKET_PENDING, ready: TICKET_READY, done: TICKET_USED },
  [productKinds.VOUCHER]: { paid: VOUCHER_READY, ready: VOUCHER_READY, done: VOUCHER_USED },
  [productKinds.HOTEL]: { paid: ROOM_PENDING, ready: ROOM_READY, done: ROOM_USED },
  [productKinds.GOODS]: { paid: GOODS_PENDING, ready: GOODS_SENT, done: GOODS_RECEIVED },
  [productKinds.TOUR]: { paid: VOUCHER_READY, ready: VOUCHER_READY, done: VOUCHER_USED },
}
/** How long the gate's system takes to issue a ticket. */
const ISSUING_MS = 1500
/** How long a store takes to hand goods to the carrier. */
const PACKING_MS = 60_000

export const shopOrders = state<ShopOrder[]>('shopOrders', pastOrders)

/* ---------- changes of state ---------- */

function settle(order: ShopOrder): void {
  const { paid, ready } = course[order.businessTypeId]
  Object.assign(order, {
    status: paid,
    payStatus: 5,
    ...(order.paidPrice > 0 && { payNo: order.orderParent?.payParentNo, payMethodName: '在线支付', payTime: moment() }),
  })
  // For these two kinds paid and ready are the same state, so the codes must exist at once.
  // Tickets and goods get there by a timer, and a room stays in its paid state here.
  if (order.businessTypeId === productKinds.VOUCHER || order.businessTypeId === productKinds.TOUR) issueCodes(order)
  const follow = (ms: number, work: () => void) =>
    setTimeout(() => {
      // If the order has changed its state in the meantime, the timer leaves it alone. The work is
      // done before the new state is set, so a ready ticket already has its codes.
      if (order.status !== paid) return
      work()
      order.status = ready
    }, ms)
  if (order.businessTypeId === productKinds.TICKET) follow(ISSUING_MS, () => issueCodes(order))
  if (order.businessTypeId === productKinds.GOODS) follow(PACKING_MS, () => send(order))
}

/**
 * `receiptInfo` is replaced, not changed in place, because the orders of a checkout can share one
 * address object. The number takes the last ten digits of the order's id: digits 123456789012
 * would give SF3456789012.
 */
function send(order: ShopOrder): void {
  order.sentAt = moment()
  order.logisticsNum = `SF${order.orderId.replace(/\D/g, '').slice(-10)}`
  order.receiptInfo = { ...order.receiptInfo, logisticsCompany: '顺丰速运' }
}

const isUnpaid = ({ status }: ShopOrder) => unpaidStates.includes(status)
/**
 * The times are compared as text, which works because they begin with the largest unit. With the
 * longer limit an order from 30 minutes ago is late.
 */
const isLate = ({ createType, orderTime }: ShopOrder) => orderTime < minutes(createType === 1 ? -3 : -29)

/**
 * Expects orders of a single checkout: owner and coupon are taken from the first, so the coupon is
 * given back once, however many orders there are. The default keeps an empty list from failing.
 */
function undo(orders: readonly ShopOrder[]): void {
  for (const order of orders) order.status = CANCELLED
  giveBack(orders.map(({ purchase }) => purchase))
  const [{ owner, couponId } = { owner: '', couponId: '' }] = orders
  const visitor = visitors.value.find(({ id }) => id === owner)
  if (couponId && visitor) markCoupon(visitor, couponId, '1')
}

/** All orders in their current state. Those that weren't paid in time are cancelled. */
function current(): ShopOrder[] {
  const late = shopOrders.value.filter((order) => isUnpaid(order) && isLate(order))
  for (const parentId of new Set(late.map((order) => order.parentId)))
    undo(late.filter((order) => order.parentId === parentId))
  return shopOrders.value
}

export const ordersOf = ({ id }: Visitor) => current().filter(({ owner }) => owner === id)

/**
 * Another visitor's order is refused with the same message as one that doesn't exist.
 */
export const findOrder = (visitor: Visitor, orderId: string) =>
  ordersOf(visitor).find((order) => order.orderId === orderId) ?? refuse('订单不存在')

/** All orders of a checkout. */
export function checkoutOf(visitor: Visitor, parentId: string): ShopOrder[] {
  const orders = ordersOf(visitor).filter((order) => order.parentId === parentId)
  return orders.length ? orders : refuse('订单不存在')
}

export function cancelCheckout(visitor: Visitor, parentId: string): void {
  const orders = checkoutOf(visitor, parentId)
  // One order that is no longer unpaid blocks the cancellation of the whole checkout.
  if (!orders.every(isUnpaid)) refuse('订单状态已变更，无法取消')
  undo(orders)
}

export const sumOf = (orders: readonly ShopOrder[]) => orders.reduce((sum, { paidPrice }) => sum + paidPrice, 0)

/** Marks the orders of a checkout as paid if they cost nothing. */
export function settleFree(visitor: Visitor, parentId: string): void {
  const orders = checkoutOf(visitor, parentId)
  if (sumOf(orders)) refuse('订单尚未支付')
  // Orders that have already left the unpaid states are skipped, so a repeated call doesn't start
  // their timers again.
  for (const order of orders) if (isUnpaid(order)) settle(order)
}

/** The order in the back end's format, which has the name of its state. */
export const asSent = (order: ShopOrder): ShopOrder => ({
  ...order,
  orderStatusName: order.status === TICKET_EXPIRED ? '已过期' : statusNames[order.status],
  payStatusName: order.payTime ? '已支付' : '未支付',
})

/** The checkouts, for the platform's pay service. */
export function payableCheckouts(): PayableOrder[] {
  const all = current()
  return [...new Set(all.map(({ parentId }) => parentId))].map((parentId) => {
    const orders = all.filter((order) => order.parentId === parentId)
    const [first] = orders
    function checkUnpaid() {
      // This comes first, so that a cancelled checkout isn't reported as paid. Both tests read the
      // states at the time of the call, not those from when the list was made.
      if (orders.some(({ status }) => status === CANCELLED)) refuse('订单已取消，无法支付')
      if (!orders.every(isUnpaid)) refuse('订单已支付，请勿重复支付')
    }
    // The first order stands for the checkout, but the amount is the sum of all. One product
    // without `canUseBalance`, such as 3023, rules out the balance for everything paid with it.
    return {
      payNo: first!.orderParent!.payParentNo!,
      visitorId: first!.owner,
      amount: sumOf(orders),
      businessTypeId: Number(first!.businessTypeId),
      refusesBalance:
        Boolean(first!.couponId) || orders.some(({ purchase }) => !productOf(purchase.productId).canUseBalance),
      orderId: first!.orderId,
      checkUnpaid,
      pay: () => {
        // Throws before any order is settled, so a checkout is never paid in part here.
        checkUnpaid()
        for (const order of orders) settle(order)
      },
    }
  })
}
