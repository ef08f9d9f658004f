import type { CancelRule } from '@/utils/marlix/cancelRules'
import type { VendorOrderRecord } from '@/utils/marlix/vendorOrder'

/** The vendor's records of hotels, rooms and room orders. Money is in yuan, and switches are strings. */

/* ---------- hotels ---------- */

/** A hotel with what it offers for a stay. */
export interface HotelRecord {
  id?: string | number
  hotelCode: string
  hotelGroupCode: string
  /** Must be sent back to the vendor with a booking. */
  srcHotelGroupCode?: string | null
  mxHotel: HotelBase
  mxHotelExtra?: {
    /** Joined by ";". */
    pictures?: string | null
    reviewSumNum?: number | string | null
  } | null
  mxHotelPicTags?: HotelTag[] | null
  productRoomList?: RoomRecord[] | null
  productComboList?: ComboGroup[] | null
}

export interface HotelBase {
  code: string
  /** The hotel's name. */
  descript: string
  photo?: string | null
  address1?: string | null
  /** In degrees, as strings. */
  hotelLatitude?: string | null
  hotelLongitude?: string | null
  phone?: string | null
  score?: number | string | null
  /** HTML: one line about the hotel. */
  liveReason?: string | null
  openDate?: string | null
  roomNum?: number | string | null
  /** HTML, as are the surroundings and the policy. */
  htmlInfo?: string | null
  surroundDetail?: string | null
  hotelPolicy?: string | null
  otaChannel?: string | null
  hotelGroupId?: string | number | null
  mxHotelThemes?: { descript: string }[] | null
}

/** A facility or a service of the hotel. */
export interface HotelTag {
  /** "01" a facility, "02" a service. */
  type: string
  descript: string
  logo?: string | null
  /** The price, if it isn't free. */
  paymentInfo?: string | null
}

/* ---------- rooms and rates ---------- */

export interface RoomRecord {
  /** The name of the room type. */
  roomDescript: string
  /** "true" if no room is left. */
  isFull: string
  roomMinPrice?: number | string | null
  mxRoomExtra?: RoomExtra | null
  mxProductBases?: RateProduct[] | null
}

/** The details of a room type that visitors see. */
export interface RoomExtra {
  descript?: string | null
  /** The code of the room type. */
  rmtype?: string | null
  logo?: string | null
  /** Joined by ";". */
  pictures?: string | null
  videoUrl?: string | null
  squareMeter?: string | null
  floor?: string | null
  bedType?: string | null
  equipment?: string | null
  landscape?: string | null
  net?: string | null
  window?: string | null
  extraBed?: string | null
  smoke?: string | null
  /** HTML. */
  detail?: string | null
}

/** A rate at which a room type is sold. */
export interface RateProduct extends CancelRule {
  productCode: string
  name: string
  /** "T" if the vendor sells the rate. `hasCloseFlag` must also be "F": the rate is open for these days. */
  bookAble: string
  hasCloseFlag: string
  /** How many rooms are left at this rate. */
  minSaleNum?: number | null
  pbMinPriceWithPromotion: number | string
  /** The package that is included: the `productType` of a `ComboGroup`. */
  productType?: string | null
  pmsRateCode?: string | null
  /** HTML. */
  reservationNotes?: string | null
  productIntroduce?: string | null
  /** Times of arrival and departure, as strings. */
  arrivalFrom?: string | null
  arrivalTo?: string | null
  leaveTime?: string | null
  /** How many rooms one order can have. */
  resrvNumMin?: number | null
  resrvNumMax?: number | null
  hotelCode?: string | null
}

export interface ComboGroup {
  productType: string
  comboList?: ComboItem[] | null
}

/** A thing that a package adds to the room. */
export interface ComboItem {
  shortName?: string | null
  comboName: string
  comboNum?: number | string | null
  comboUnitName?: string | null
  dimensionalityName?: string | null
  reservationMobile?: string | null
  /** HTML. */
  comboDescribe?: string | null
  marketPrice?: number | string | null
}

/* ---------- booking ---------- */

/** Whether a stay is available, and at what price. */
export interface ReservationCheck {
  /** 0 if the stay is available. Otherwise `message` says why it isn't. */
  isBookAble: number | string
  message?: string | null
  /** For the whole stay and all rooms. */
  rateSum?: number | string | null
  /** One entry for each night, with the price of one room. */
  everyDayDetails?: { rsvDate: string; realPrice: number | string }[] | null
  productCode?: string | null
  mxProductDetailDto?: RateTerms | null
}

export interface RateTerms {
  payMethod?: string | null
  /** How many coupons one order takes: "NONE", "ROOM", "ROOM_NIGHT" or "RESRV". */
  ticket?: string | null
  /** The codes of the coupons that the rate takes. */
  tickets?: string | null
  cancelCondition?: string | null
  cancelPrehour?: number | null
  cancelPretime?: string | null
  cancelPredays?: number | null
  /** How many minutes the visitor has to pay. */
  prepayHoldTimeMax?: number | null
  /** Times of day. */
  prepayTimeLimit?: string | null
  arriveTime?: string | null
}

export interface MemberCoupon {
  couponNo: string
  couponCode?: string | null
  /** See `couponTypes`. */
  couponType: string
  couponName: string
  presentValue: number | string
  ifNeedExpireRemind?: 'T' | 'F' | null
  validFromDate?: string | null
  validToDate?: string | null
}

/* ---------- orders ---------- */

/** A room order, as returned by `/api/hotel/product/showOrder`. */
export interface RoomOrder extends VendorOrderRecord, CancelRule {
  /** The vendor's number of the reservation. */
  crsNo: string
  /** The number in the hotel's own system. */
  pmsNo?: string | null
  /** See `bookingStates`. */
  sta: string
  /** See `paymentStates`. */
  paySta: string
  /** "0": not reviewed yet. */
  commentSta?: string | null
  createDatetime: string
  arr: string
  dep: string
  arrStr: string
  depStr: string
  hotelCode: string
  hotelGroupCode: string
  productCode: string
  rmtype: string
  /** Must be sent back to the vendor with a refund. */
  salesChannel?: string | null
  hotelDescript: string
  hotelImg?: string | null
  roomDescript: string
  /** How many rooms. */
  rmnum: number
  /** For each room and day. */
  breakfastNum?: number | null
  /** How many people a room takes. */
  bedNum?: number | null
  /** The name of the person who booked. */
  rsvMan: string
  mobile: string
  remark?: string | null
  guestList?: { name: string }[] | null
  /** "SCORE": paid with points. */
  payType?: string | null
  /** One entry for each night, with the price of one room. */
  rateList?: { rsvDate: string; rmnum: number; realRate: number }[] | null
  /** Other charges. */
  ordersMasterBases?: { payDatetime: string; rmnum: number; pay: number }[] | null
  couponList?: { couponCode?: string | null; descript: string }[] | null
  /** The amount that was paid with points, in yuan. */
  moneyDed?: number | null
  rateSumAfterCoupon?: number | null
  pointSum?: number | null
}

/** A hotel as the page of an order needs it. */
export type HotelInfo = Pick<
  HotelBase,
  'code' | 'descript' | 'address1' | 'phone' | 'hotelLatitude' | 'hotelLongitude' | 'photo'
>
