import { config, mxGet, mxPost } from '@/utils/marlix/client'
import type { HotelInfo, RoomExtra, RoomOrder } from '../records'

/** Requests for the pages of a room order. */

/** With `silent`, the visitor doesn't see the vendor's error message. */
export async function fetchRoomOrder(orderNo: string, silent = false): Promise<RoomOrder> {
  const order = await mxGet<RoomOrder | null>('/api/hotel/product/showOrder', { orderNo }, silent)
  if (!order) throw new Error(`The vendor has no room order ${orderNo}`)
  return order
}

export const fetchHotelInfo = async (hotelCode: string): Promise<HotelInfo | null | undefined> =>
  (await mxGet<{ hotel?: HotelInfo | null } | null>('/api/hotel/info.json', { channel: 'wechat', hotelCode }, true))
    ?.hotel

/** The details of an order that don't change with its state. */
export type BookedRoom = Pick<RoomOrder, 'crsNo' | 'hotelGroupCode' | 'hotelCode' | 'productCode' | 'rmtype'>

export const fetchRoomExtra = ({ hotelCode, rmtype }: BookedRoom): Promise<RoomExtra | null> =>
  mxPost('/api/hotel/queryRoomExtra.json', {
    channel: 'wechat',
    hotelCode,
    hotelGroupCode: config.hotelGroupCode,
    roomType: rmtype,
  })

/** Loads the hotel's rules for its guests, as HTML. '' if there are none. */
export async function fetchCheckInRule({ crsNo, hotelGroupCode, hotelCode, productCode }: BookedRoom): Promise<string> {
  const response = await mxGet<{ cancelRule?: string | null } | null>(
    '/api/wxMiniApp/getCancelRule.json',
    {
      mxRsvNo: crsNo,
      hotelGroupCode: hotelGroupCode || config.hotelGroupCode,
      miniAppid: config.appid,
      miniHotelCode: config.hotelCode,
      productHotelCode: hotelCode,
      productCode,
    },
    true,
  )
  return response?.cancelRule ?? ''
}

/** Requests a refund. If `resultCode` is 0, the request was accepted. */
export const submitRefund = (query: {
  mxRsvNo: string
  refundApplyReason: string
  channel?: string | null
}): Promise<{ resultCode: string | number; resultMsg?: string | null } | null> =>
  mxGet('/api/hotel/cancel/orderRefundSubmit.json', { ...query, appid: config.appid, isMiniApp: true })
