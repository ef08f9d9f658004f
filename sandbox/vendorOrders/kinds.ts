import { packageOrders } from '../packages/orders'
import { roomOrders } from '../rooms/orders'
import { refuse, type Visitor } from '../server'
import { ticketOrders } from '../tickets/vendorOrder'
import { shopOrders } from '../vendorShop/orders'
import type { VendorOrder } from './vendorOrder'

/** The vendor's kinds of orders. Each function returns a visitor's orders, or all of them, the newest first. */
const kinds: ((visitor?: Visitor) => VendorOrder[])[] = [ticketOrders, packageOrders, roomOrders, shopOrders]

export const vendorOrders = (visitor?: Visitor): VendorOrder[] => kinds.flatMap((ordersOf) => ordersOf(visitor))

/** Finds an order by any of its numbers. If a visitor is given, the order must be theirs. */
export const findVendorOrder = (number: string, visitor?: Visitor): VendorOrder =>
  vendorOrders(visitor).find(({ summary: { orderNo, crsNo, orderId } }) =>
    [orderNo, crsNo, orderId].includes(number),
  ) ?? refuse('订单不存在')
