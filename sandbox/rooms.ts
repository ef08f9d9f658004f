import type {
  HotelInfo,
  HotelRecord,
  MemberCoupon,
  ReservationCheck,
  RoomExtra,
  RoomOrder,
} from '@/pages/hotelPKG/records'
import type { ReservationRequest } from '@/pages/hotelPKG/booking/requests'
import { credit } from './distribution/promoted'
import { findPackageOrder, refundPackage } from './packages/orders'
import { findOffer, nightsOf, roomsLeft, roomsOf, takeRooms } from './rooms/catalogue'
import { roomCoupons } from './rooms/coupons'
import { bookRoom, checkStay, findRoomOrder, refundRoom } from './rooms/orders'
import { hotelBase, hotelRecord, roomExtra } from './rooms/records'
import { refuse, vendor, web } from './server'
import { findHotel, minutes } from './world'

/**
 * The vendor's hotels with their rooms, and the orders of rooms. Paying and the list of all orders:
 * `vendorPayments.ts`, `vendorOrders.ts`.
 */

const theHotel = (code: string) => findHotel(code) ?? refuse('酒店不存在')

const notes = `<p>1. 入住时请出示所有住客的有效身份证件，房间保留到18:00，晚到请提前联系酒店。</p>
<p>2. 押金500元，退房时原路退回。</p>
<p>3. 因山区天气多变，索道停运不影响客房的取消规则。</p>
<p>4. 续住请在当日12:00前到前台办理，以当天房价为准。</p>
<p>5. 客房内禁止吸烟，违者收取清洁费300元。</p>`

export default [
  vendor.post<HotelRecord[], { hotelCodes: string; fromDate: string; toDate: string; cardLevel?: string }>(
    '/api/hotel/hotelListAllNew.json',
    ({ params: { hotelCodes, fromDate, toDate, cardLevel } }) =>
      hotelCodes.split(',').flatMap((code) => hotelRecord(theHotel(code), fromDate, toDate, Boolean(cardLevel)) ?? []),
  ),
  vendor.post<ReservationCheck, ReservationRequest>('/api/hotel/product/resrvCheck', ({ params }) => checkStay(params)),
  vendor.post<string, ReservationRequest>('/api/hotel/product/makeOrder', ({ params, visitor }) =>
    credit(bookRoom(params, visitor), params.productCode, params.bookOrderInfoRQ.mxDistributorId, visitor),
  ),
  vendor.get<
    { listCouponDetailWebDtos: MemberCoupon[] },
    { memberId?: string; couponCode?: string; totalPrice: number | string; useDate: string }
  >('/api/member/findCouponDetailListByCondi.json', ({ params: { memberId, couponCode, totalPrice, useDate } }) => ({
    listCouponDetailWebDtos: memberId ? roomCoupons(memberId, couponCode ?? '', Number(totalPrice), useDate) : [],
  })),
  vendor.get<{ cancelRule: string }, { productHotelCode: string }>(
    '/api/wxMiniApp/getCancelRule.json',
    // Small hotels have no notes.
    ({ params }) => ({ cancelRule: theHotel(params.productHotelCode).star > 3 ? notes : '' }),
  ),

  vendor.get<RoomOrder, { orderNo: string }>(
    '/api/hotel/product/showOrder',
    ({ params, visitor }) => findRoomOrder(params.orderNo, visitor).record,
  ),
  vendor.get<{ hotel: HotelInfo }, { hotelCode: string }>('/api/hotel/info.json', ({ params }) => ({
    hotel: hotelBase(theHotel(params.hotelCode)),
  })),
  vendor.post<RoomExtra, { hotelCode: string; roomType: string }>('/api/hotel/queryRoomExtra.json', ({ params }) => {
    const hotel = theHotel(params.hotelCode)
    return roomExtra(hotel, roomsOf(hotel).find(({ rmtype }) => rmtype === params.roomType) ?? refuse('房型不存在'))
  }),
  vendor.get<{ resultCode: string; resultMsg: string }, { mxRsvNo: string; refundApplyReason?: string }>(
    '/api/hotel/cancel/orderRefundSubmit.json',
    ({ params, visitor }) => {
      if (!params.refundApplyReason) refuse('请填写退款原因')
      // The order is for a package that was paid while the app still showed it as unpaid.
      if (params.mxRsvNo.startsWith('MP')) return refundPackage(findPackageOrder(params.mxRsvNo, visitor))
      return refundRoom(findRoomOrder(params.mxRsvNo, visitor))
    },
  ),

  /** For tests: sells rooms of a stay away, so that `left` remain. */
  web.post<null, { productCode: string; from: string; to: string; left: number }>('sandbox/rooms', ({ params }) => {
    const { hotel, room } = findOffer(params.productCode)
    const nights = nightsOf(params.from, params.to)
    takeRooms(hotel, room, nights, roomsLeft(hotel, room, nights) - params.left)
    return null
  }),
  /** For tests: sets the time left to pay. Returns the payments, and refunds as negative numbers. */
  web.post<number[], { orderNo: string; secondsToPay?: number }>('sandbox/roomOrder', ({ params }) => {
    const order = findRoomOrder(params.orderNo)
    if (params.secondsToPay !== undefined) {
      order.record.createDatetime = minutes(params.secondsToPay / 60 - Number(order.record.prepayHoldTimeMax))
    }
    return order.money
  }),
]
