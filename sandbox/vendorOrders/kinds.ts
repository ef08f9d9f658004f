import { packageOrders } from '../packages/orders'
import { roomOrders } from '../rooms/orders'
import { refuse, type Visitor } from '../server'
import { ticketOrders } from '../tickets/vendorOrder'
import { shopOrders } from '../vendorShop/orders'
import type { VendorOrder } from './vendorOrder'

/** What the vendor sells. Each kind gives its orders, the newest first: one visitor's, or all. */
const kinds: ((visitor?: Visitor) => VendorOrder[])[] = [ticketOrders, packageOrders, roomOrders, shopOrders]

export const vendorOrders = (visitor?: Visitor): VendorOrder[] => kinds.flatMap((ordersOf) => ordersOf(visitor))

/** By any of its numbers; with a visitor only where it is theirs. */
export const findVendorOrder = (number: string, visitor?: Visitor): VendorOrder =>
  vendorOrders(visitor).find(({ summary: { orderNo, crsNo, orderId } }) =>
    [orderNo, crsNo, orderId].includes(number),
  ) ?? refuse('订单不存在')
