/** What the vendor is sent before a booking, and as the booking. */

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
  /** Who books. */
  rsvMan: string
  mobile: string
  /** "HH:mm", or with seconds. */
  earlyArrTime?: string
  remark?: string
  /** Joined by ";". */
  couponDetailCodes?: string
  /** Who has led the visitor here. */
  mxDistributorId?: string
  mxDistributorOpenId?: string
  [further: string]: unknown
}

export interface ReservationRequest {
  srcHotelGroupCode?: string | null
  hotelGroupCode: string
  hotelCode: string
  otaChannel: string
  operationType: 'Book'
  productCode: string
  hotelGroupId?: string | number | null
  bookOrderInfoRQ: StayRequest
  [further: string]: unknown
}
