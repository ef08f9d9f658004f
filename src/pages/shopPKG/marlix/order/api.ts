import { useStore } from '@/store'
import { config, mxGet, mxPost } from '@/utils/marlix/client'
import type { ShopOrder } from '../records'

/** What buyers tell the vendor about their orders, and what it tells them of parcels. */

/** The goods have arrived. */
export const confirmReceipt = (orderNo: string) =>
  mxPost('/api/shop/confirmRece', { orderNo, memberId: useStore().mxUserInfo.memberId, __paramsKey: 'queryParams' })

/** Opens the blind box of an order. Says in `msg` why it can't. */
export const openBlindBox = (id: string) =>
  mxGet('/api/shop/boxSplitOrder', { id, hotelGroupCode: config.hotelGroupCode, __custom: true })

export interface RefundRequest extends Pick<ShopOrder, 'orderNo'> {
  /** One of the reasons to choose from. */
  refundChoose: string
  refundReason: string
  /** Addresses joined by ";". */
  refundPicture: string
}

export const requestRefund = (request: RefundRequest) =>
  mxPost('/api/shop/oderRefund.json', { ...request, hotelGroupId: config.hotelGroupId, __allParm: true })

export interface ParcelStep {
  context?: string | null
  time?: string | null
}

/** Where a parcel was, the newest first. Carriers tell only who knows the buyer's phone. */
export async function fetchParcel(parcel: { deliveryCode?: string; deliverNo: string; phone?: string }) {
  const answer = await mxGet<{ deliveryMessage?: { data?: ParcelStep[] | null } | null } | null>(
    '/api/shop/deliveryMessageItemAjax',
    parcel,
  )
  return answer?.deliveryMessage?.data
}
