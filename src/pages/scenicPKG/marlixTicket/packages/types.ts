import type { IdCode, Switch, TicketHolder } from '../types'

/** The vendor's records of packages: a stay with tickets, or tickets alone. Money in yuan, dates "YYYY-MM-DD". */

export interface PackBase {
  descript: string
  shortName?: string | null
  /** HTML. */
  introduction?: string | null
  /** HTML. */
  reservationNotes?: string | null
  realPrice: number
  packCode?: string | null
  pictureList?: string[] | null
  posterPictureList?: string[] | null
  ratePlan?: {
    resrvNumMin?: number | null
    resrvNumMax?: number | null
    /** How many days in advance visitors must book. */
    preTimeMin?: number | null
  } | null
}

export interface PackTicket {
  goodsCode: string
  /** How many of this ticket are in one package. */
  goodsNum: number
  /** "SESSION": for a time slot. */
  ticketType?: string | null
  /** "T": each has a named holder. */
  realNameFlag?: Switch | null
  businessCode?: string | null
}

export interface PackInfo {
  ratePlan?: {
    /** Nights. */
    stayMin?: number | null
    payMethod?: string | null
    /** "NONE" or empty: no coupons. */
    ticket?: string | null
    /** The kinds of coupons that the package takes, joined by ",". */
    tickets?: string | null
  } | null
  hotelInfo?: { hotelCode?: string | null; hotelGroupCode?: string | null } | null
  headerInfo?: { descript?: string | null; beginDate?: string | null } | null
  ticketInfoList?: PackTicket[] | null
}

export interface PackDay {
  rsvDate: string
  isClosed?: Switch | null
  saleNum?: number | null
  realPrice?: number | null
  price?: number | null
}

/** The time slot and the seat area, which the check and the order have in common. */
interface PackPlace {
  subAreaCode: string
  subAreaName: string
  timeFrameCode: string
  timeFrameDesc: string
}

interface PackStay {
  fromDate: string
  toDate: string
  ticketUseDay: string
  arr: string
  dep: string
  hotelCode: string | number
  productCode: string
  productType: 'PACK'
}

interface PackSeller {
  hotelGroupCode: string
  hotelGroupId: string | number
  srcHotelGroupCode: string
  appid: string
  componentAppid: string
  otaChannel: string
  channel: string
  ota: string
}

interface PackSums {
  startDate: string
  endDate: string
  rateSum: 0
  ticketSum: 0
  otherSum: 0
}

/** The request body of `/api/hotel/product/newResrvCheck.json`. */
export interface PackCheckRequest extends PackPlace, PackStay, PackSeller {
  rmNum: number
  rsvMan: string
  guests: { name: string; idNo: string }[]
  mobile: string
  memberLevel?: string
  shopCode: string
  ticketOrderInfo: PackSums
  isPointDed: Switch
  memberNo?: string
  memberId?: string
  cardLevel?: string
  cardType?: string
  cardId?: string | number
  cardLevelDescript?: string
  openId?: string
  stayMin: number
  companyCode?: string
}

export interface PackOwner extends Partial<TicketHolder> {
  name: string
  mobile: string
  idCode: IdCode
  idNo: string
}

/** The request body of `/api/hotel/saveOrder.json`, which returns the order's number. */
export interface PackOrderRequest extends PackPlace, PackSeller {
  hotelCode: string | number
  productCode: string
  productType: 'PACK'
  rsvClass: 'F'
  companyCode: string
  logoUrl: string
  packCode: string
  packDesc: string
  shopOrderNo?: string
  mxDistributorId?: string
  mxDistributorOpenId?: string
  bookOrderInfoRQ: PackStay & {
    rmNum: number
    rsvMan: string
    mobile: string
    guests: PackOwner[]
    ticketOwner: PackOwner[]
    payMethod: string
    otaChannel: string
    rsvClass: 'F'
    memberLevel: string
    memberDesc: string
    memberId?: string
    memberNo?: string
    cardLevel?: string
    cardType?: string
    shopCode: string
    qcodeUUID: string
    companyDesc: string
    rsvManNo: string
    rsvManName: string
    salesMan: string
    salesName: string
    ticketOrderInfo: PackSums & { stayMin: number }
    isPointDed: Switch
    mxDistributorId: string
    mxDistributorOpenId?: string
    companyCode: string
    couponDetailCodes: string
    openId?: string
    logoUrl: string
    packCode: string
    packDesc: string
    stayMin: number
  }
}

/* ---------- an order ---------- */

type Code = string | number | null

export interface PackOrder {
  /** "NONE" or missing if there is no code. "QPM" is for picking up tickets; any other code is redeemed. */
  qrCodeShowType?: string | null
  order: {
    orderCode?: string | null
    paySta: Code
    sta?: string | null
    leftTimeSeconds?: number | null
    /** The amount due. */
    payRate?: number | string | null
    rateSum?: number | string | null
    /** The amount that a code from the vendor's shop covers. */
    shopCodeValue?: number | string | null
    couponValue?: number | null
    hotelCode?: string | null
    hotelGroupCode?: string | null
  }
  resrvBase: {
    mxRsvNo: string
    productDesc?: string | null
    /** The last day. */
    dep?: string | null
    createDatetime?: string | null
    rateSum?: number | string | null
    /** See `paymentStates`. May be a number. */
    paySta: Code
    /** See `bookingStates`. */
    sta?: string | null
    hotelGroupCode?: string | null
  }
  resrvBasePms?: {
    /** Missing for a package without a stay. */
    hotelInfo?: { hotelDesc?: string | null } | null
    arrStr?: string | null
    depStr?: string | null
    rmtypeDesc?: string | null
    rmnum?: number | null
  } | null
  guestList?: { name: string; mobile?: string | null; idCode?: string | null; idNo?: string | null }[] | null
  rsvTicketList?:
    | { productDesc?: string | null; startDate?: string | null; endDate?: string | null; ticketNum?: number | null }[]
    | null
  mxRsvPosList?: { productDesc?: string | null; num?: number | null; pcDesc?: string | null }[] | null
  couponList?: { descript?: string | null }[] | null
}
