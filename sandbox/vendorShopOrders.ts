import { vendor } from './server'
import { findShopOrder, type ShopOrderRecord } from './vendorShop/orders'

/** The orders of the vendor's shop. */

export default [
  vendor.get<ShopOrderRecord, { id: string }>('/api/shop/orderDetail', ({ params, visitor }) =>
    findShopOrder(`${params.id}`, visitor),
  ),
]
