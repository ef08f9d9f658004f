import type { PlatformOrder } from '@/components/shop/orders'
import { open } from '@/kit/nav'
import { withQuery } from '@/kit/query'
import { $getScene } from '@/utils/globalMethods/values'

/** Opens the pages that belong to an order. */

export const orderUrl = (orderId: string): string => withQuery('/pages/myPKG/order/detail', { orderId })
export const openOrder = ({ orderId }: PlatformOrder) => void open(orderUrl(orderId))

export function openReview(order: PlatformOrder): void {
  const { productId: resourceId, productName: resourceName, orderId, saleSubMerchantId: subMchId } = order
  const scene = $getScene(Number(order.businessTypeId))
  const query = JSON.stringify({ resourceId, resourceName, orderId, subMchId, scene })
  void open('/pages/myPKG/shopEvaluateTo/main', { query })
}

export const openParcel = ({ logisticsNum: id, receiptInfo, purchaserPhone: phone }: PlatformOrder) =>
  void open('/pages/myPKG/order/logistics', { id, typename: receiptInfo?.logisticsCompany, phone })
