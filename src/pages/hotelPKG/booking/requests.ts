import { useStore } from '@/store'
import { config, mxPost } from '@/utils/marlix/client'
import type { HotelRecord, ReservationCheck } from '../records'

/** Requests to the vendor: the checks before a booking, and the booking itself. */

interface GuestName {
  name: string
  /** Always empty: the hotel asks for documents itself. */
  idNo?: ''
  idCode?: ''
}

export interface StayRequest {
  /** "YYYY-MM-DD 18:00:00" and "YYYY-MM-DD 12:00:00". */
  arr: string
  dep: string
  /** How many rooms. */
  rmNum: number
  adult: number
  guests: GuestName[]
  /** The name of the person who books. */
  rsvMan: string
  mobile?: string
  /** "HH:mm", or with seconds. */
  earlyArrTime?: string
  remark?: string
  /** Joined by ";". */
  couponDetailCodes?: string
  /** The distributor who referred the visitor. */
  mxDistributorId?: string
  mxDistributorOpenId?: string
  [further: string]: unknown
}

/** The product to book, and who sells it. */
interface Sold {
  srcHotelGroupCode?: string | null
  hotelGroupCode: string
  hotelCode: string
  otaChannel: string
  operationType: 'Book'
  productCode: string
  hotelGroupId?: string | number | null
}

export interface ReservationRequest extends Sold {
  bookOrderInfoRQ: StayRequest
  [further: string]: unknown
}

/** The days of a stay, "YYYY-MM-DD". */
export interface StayDays {
  startDate: string
  endDate: string
}

export const hoursOf = ({ startDate, endDate }: StayDays) => ({
  arr: `${startDate} 18:00:00`,
  dep: `${endDate} 12:00:00`,
})

export const soldBy = (
  { srcHotelGroupCode, hotelGroupCode, hotelCode, mxHotel }: HotelRecord,
  productCode: string,
): Sold => ({
  srcHotelGroupCode,
  hotelGroupCode,
  hotelCode,
  productCode,
  operationType: 'Book',
  otaChannel: mxHotel.otaChannel || 'WECHAT',
  hotelGroupId: mxHotel.hotelGroupId,
})

/** The member who books, with their card: prices depend on it. */
export function bookedBy() {
  const { mxUserInfo, userInfo } = useStore()
  const { memberId, cardNo, cardType, cardLevel } = mxUserInfo
  return { memberNo: cardNo, memberId, cardType, cardLevel, openId: userInfo.openId }
}

/** Builds the request that checks whether one room is available at a rate, for the visitor alone. */
export function firstCheck(
  hotel: HotelRecord,
  productCode: string,
  stay: StayDays,
  mxDistributorId: string,
): ReservationRequest {
  const { mxUserInfo, userInfo } = useStore()
  const { nick = '', phone } = userInfo
  const { appid, componentAppid } = config
  return {
    ...soldBy(hotel, productCode),
    mobile: phone,
    phone,
    rsvClass: 'F',
    memberToken: mxUserInfo.memberToken,
    appid,
    componentAppid,
    bookOrderInfoRQ: {
      ...hoursOf(stay),
      ...bookedBy(),
      rsvMan: nick,
      reservationManName: nick,
      rsvManName: nick,
      mobile: phone,
      clientChannel: 'WECHAT',
      rmNum: 1,
      adult: 1,
      guests: [{ name: nick }],
      earlyArrTime: '18:00:00',
      mxDistributorId,
    },
  }
}

/** Builds the request for the price of a stay, before the guests are known. */
export function priceCheck(
  hotel: HotelRecord,
  productCode: string,
  stay: StayDays,
  rooms: number,
  mxDistributorId: string,
): ReservationRequest {
  const { phone = '' } = useStore().userInfo
  return {
    ...soldBy(hotel, productCode),
    srcHotelGroupCode: config.hotelGroupCode,
    bookOrderInfoRQ: {
      ...hoursOf(stay),
      ...bookedBy(),
      rsvMan: 'testMan',
      mobile: phone,
      clientChannel: 'WECHAT',
      rmNum: rooms,
      adult: rooms,
      children: 0,
      guests: Array.from({ length: rooms }, () => ({ name: phone })),
      mxDistributorId,
      couponDetailCodes: '',
      serviceCouponDetailCodes: '',
    },
  }
}

/** The values that the visitor has filled in. */
export interface BookingForm {
  rooms: number
  /** "HH:mm". */
  arrival: string
  booker: { name: string; phone: string }
  guests: readonly { name: string }[]
  remark: string
  couponNos: readonly string[]
}

/** Builds the request that books a stay. */
export function writeBooking(
  hotel: HotelRecord,
  productCode: string,
  stay: StayDays,
  form: BookingForm,
  distributor: { distributorId: string; distributorOpenId: string },
): ReservationRequest {
  const { mxUserInfo, userInfo } = useStore()
  const { appid, componentAppid } = config
  const { rooms, arrival, booker, guests, remark, couponNos } = form
  return {
    ...soldBy(hotel, productCode),
    appid,
    componentAppid,
    openid: userInfo.openId,
    memberToken: mxUserInfo.memberToken,
    phone: booker.phone,
    remark,
    bookOrderInfoRQ: {
      ...hoursOf(stay),
      ...bookedBy(),
      rsvClass: 'F',
      payMethod: 'PP',
      currency: 'RMB',
      appId: appid,
      rmNum: rooms,
      adult: guests.length,
      earlyArrTime: arrival,
      remark,
      rsvMan: booker.name,
      mobile: booker.phone,
      couponDetailCodes: couponNos.join(';'),
      guests: guests.map(({ name }) => ({ name, idNo: '', idCode: '' })),
      mxDistributorId: distributor.distributorId,
      mxDistributorOpenId: distributor.distributorOpenId,
    },
  }
}

/** Checks whether a stay is available, and at what price. The response may be a refusal: check it with `isBookable`. */
export const checkReservation = (request: ReservationRequest): Promise<ReservationCheck> =>
  mxPost('/api/hotel/product/resrvCheck', request)

export const isBookable = ({ isBookAble }: ReservationCheck): boolean => `${isBookAble}` === '0'

/** Books the stay and resolves with the order's number. */
export const makeOrder = (request: ReservationRequest): Promise<string> =>
  mxPost('/api/hotel/product/makeOrder', request)
