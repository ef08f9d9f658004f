import { useStore } from '@/store'
import { config, mxGet, mxPost } from '@/utils/marlix/client'
import type { ShopOrder } from '../records'

/** The requests of buyers about their orders in the vendor's shop, and about parcels. */

/** Confirms that the goods have arrived. */
export const confirmReceipt = (orderNo: string) =>
  mxPost('/api/shop/confirmRece', { orderNo, memberId: useStore().mxUserInfo.memberId, __paramsKey: 'queryParams' })

/** Opens the blind box of an order. If that fails, `msg` is the reason. */
export const openBlindBox = (id: string) =>
  mxGet('/api/shop/boxSplitOrder', { id, hotelGroupCode: config.hotelGroupCode, __custom: true })

export interface RefundRequest extends Pick<ShopOrder, 'orderNo'> {
  /** The reason that the visitor has chosen from a list. */
  refundChoose: string
  refundReason: string
  /** URLs joined by ";". */
  refundPicture: string
}

export const requestRefund = (request: RefundRequest) =>
  mxPost('/api/shop/oderRefund.json', { ...request, hotelGroupId: config.hotelGroupId, __allParm: true })

export interface ParcelStep {
  context?: string | null
  time?: string | null
}

/** Loads the history of a parcel, the newest step first. Carriers require the buyer's phone number. */
export async function fetchParcel(parcel: { deliveryCode?: string; deliverNo: string; phone?: string }) {
  const response = await mxGet<{ deliveryMessage?: { data?: ParcelStep[] | null } | null } | null>(
    '/api/shop/deliveryMessageItemAjax',
    parcel,
  )
  return response?.deliveryMessage?.data
}
