import type { CancelRule } from '@/utils/marlix/cancelRules'

/**
 * The records of the vendor's ticket service. Money is in yuan, dates are "YYYY-MM-DD", times "HH:mm:ss" or "HH:mm".
 * Fields that a page adds for itself belong in the page's own types.
 */

export type Switch = 'T' | 'F'

/** A response of the ticket service. Refusals look like successes: check `resultCode`. */
export interface TicketResponse<T> {
  /** 0 means success. */
  resultCode: number
  resultInfo?: T | null
  resultMessage?: string | null
  msg?: string | null
}

/** A response of the ticket service with a list of products. */
export interface TicketListResponse<T> {
  resultCode: number
  resultInfos?: T[] | null
  resultMessage?: string | null
}

/** What the numbers of a `PurchaseRule` apply to: its `purchaseLimit`. */
export const purchaseLimits = {
  NONE: 0,
  /** From `resrvNumMin` to `resrvNumMax` in one order. */
  PER_ORDER: 1,
  /** At most `resrvNumMax` a day for one phone number. */
  PER_PHONE: 2,
} as const

/** How many can be bought at once. */
export interface PurchaseRule {
  purchaseLimit?: (typeof purchaseLimits)[keyof typeof purchaseLimits] | null
  resrvNumMin?: number | null
  resrvNumMax?: number | null
}

/** How a product is sold. The product's own values take precedence over those in `queryTickets`, unless they are empty. */
export interface SpecRule {
  /**
   * "SPEC" is sold by specification. "RANG", "ANNUAL" and "QUARTER" are valid for a period and have no date to choose.
   */
  ticketType?: string | null
  specChildType?: 'GENERAL' | 'SESSION' | '' | null
  /** "T": some specifications can only be bought along with others. */
  isOpenSpecSingleDiff?: Switch | '' | null
}

export interface TicketTag {
  tagCode?: string | number | null
  tagName: string
}

/** How much of a product is left in a time slot. */
export interface ProductTimeFrame {
  linkThirdCode: string
  saleNum: number
  timeFrameCode: string
  timeFrameName: string
  beginTime: string
  endTime: string
}

/** A product that can be bought, with its price and stock for the requested day. */
export interface TicketProduct extends PurchaseRule, SpecRule, CancelRule {
  productCode: string
  /** Several products can belong to one kind of goods, as the adult's and the child's ticket of one boat trip. */
  goodsCode: string
  ticketCode?: string | null
  /** The code of the goods that slots, seat areas and reviews belong to. */
  ticketGoodsCode: string
  /** The vendor's code of the scenic area, which orders name as their hotel. */
  scenicCode: string
  scenicSpotCode?: string | null
  unitCode?: string | null
  distCode?: string | null
  category?: string | null

  name: string
  goodsName: string
  goodsShortName?: string | null
  /** A URL, or several joined by ";" or ",". */
  picture?: string | null
  pictureUrl?: string | null
  posterPicture?: string | null
  /** HTML. */
  description?: string | null
  /** HTML. */
  bookingNotice?: string | null
  tags?: TicketTag[] | null
  supplierName?: string | null

  realPrice: number
  originalPrice?: number | null
  price?: number | null
  saleNum?: number | null
  soldNum?: number | null
  isClosed?: Switch | null

  /** The first day on which the product is sold. */
  beginDate?: string | null
  /** How many days in advance visitors must book. 0 allows today. */
  preTimeMin?: number | null
  /** How many days in advance visitors can book. */
  preTimeMax?: number | null
  todayBuyBeginTime?: string | null
  todayBuyEndTime?: string | null

  /** Each ticket needs a named holder. */
  realName?: boolean | null
  /** "T": the person who orders must give an identity number. */
  isNeedIdNo?: Switch | null
  /** "T": the visitor chooses a seat area. */
  isOpenChooseArea?: Switch | null
  isAllowCoupon?: Switch | null
  /** Codes of the coupons that the product takes, joined by ",". */
  suitCoupon?: string | null
  timeFrameList?: ProductTimeFrame[] | null
}

/** The rules of sale in a product's detail. */
export interface TicketSaleRules extends PurchaseRule, SpecRule {
  ticketGoodsCode: string
  /** "TICKET"; "LINE" and others for tours and the like. */
  ticketGenre?: string | null
  /** "T": only the first open day can be bought. */
  onlyBuyToday?: Switch | null
  beginDate?: string | null
  todayBuyBeginTime?: string | null
  todayBuyEndTime?: string | null
  /** HTML that the visitor has to read before ordering. */
  popupReminder?: string | null
  /** HTML. */
  bookingNotice?: string | null
  introduction?: string | null
}

export interface TicketDetail extends TicketProduct {
  queryTickets?: TicketSaleRules | null
}

export interface FieldGroup {
  fieldGroupName: string
  /** `attributeDesc` is HTML. */
  fieldList: { attributeName: string; attributeDesc: string }[]
}

/** A day of an itinerary. */
export interface TravelDay {
  day: number
  travel: {
    attributeName: string
    /** `attributeDesc` is HTML. */
    pointList?: { attributeName: string; attributeDesc: string }[] | null
    spotList?: { imgUrl?: string | null; spotName: string; intro?: string | null }[] | null
  }[]
}

/** The rules for buying, cancelling and invoices, which a product's page and its orders show. */
export interface TicketCommonDetail extends PurchaseRule, CancelRule {
  ticketGoodsCode?: string
  /** The period of sale, as dates with or without a time. A missing start or end means no limit. */
  beginResrvDate?: string | null
  endResrvDate?: string | null
  todayBuyBeginTime?: string | null
  todayBuyEndTime?: string | null
  /** Visiting hours. */
  beginTime?: string | null
  endTime?: string | null
  preTimeMin?: number | null
  /** 1: men only, any other value: women only. */
  sex?: number | null
  minAge?: number | null
  maxAge?: number | null
  /** "all", "platform", "supplier": an electronic invoice is available online; "custom": see `invoiceCustomContent`. */
  makeInvoiceType?: string | null
  invoiceCustomContent?: string | null
  /** The product's introduction as HTML. */
  policy?: string | null
  /** The booking notes as HTML. */
  introduction?: string | null
  extraInfo?: { fieldGroupList?: FieldGroup[] | null; travelList?: TravelDay[] | null } | null
}

/** The price and stock of a product on a day. */
export interface DailyTicket {
  rsvDate: string
  saleNum?: number | null
  isClosed?: Switch | null
  realPrice?: number | null
}

export interface TimeSlot {
  code: string
  name: string
  beginTime: string
  endTime: string
  /** How many tickets are left in the slot. */
  saleAmount: number
  isOpen: Switch
  /** The latest time to book the slot on its own day. */
  latestRsvTime?: string | null
  /** Identifies the slot's entry in a product's `timeFrameList`. */
  linkThirdCode?: string | null
}

export interface SeatArea {
  subAreaCode: string
  subAreaName: string
  saleNum: number
}

export interface SpecValue {
  specValue: string
  /** The values that must be bought alongside, joined by ",". */
  joinSpecValue?: string | null
  openDiff?: Switch | null
}

/** A choice that the visitor makes for a product that is sold by specification. */
export interface SpecGroup {
  key: string
  name: string
  /** "T": the values are people who visit together, such as an adult and a child. */
  isOpenSingularDiff?: Switch | null
  specArgs: SpecValue[]
}

/** A product for one combination of specifications. */
export interface TicketSku extends TicketProduct {
  /** The values of the combination, joined by ",". */
  skuGroup: string
}

export interface SpecPrices {
  skuList?: TicketSku[] | null
  specList?: SpecGroup[] | null
}

/** The kind of an identity number: identity card, passport, Hong Kong and Macao permit, Taiwan permit. */
export const ID_CARD = '01'
export type IdCode = typeof ID_CARD | '14' | '21' | '16'

/** A traveller as the holder of a ticket. */
export interface TicketHolder {
  contactId?: string
  commonName: string
  commonMobile: string
  commonIdNo: string
  /** Missing means an identity card. */
  idCode?: IdCode
  skiType?: string
  commonStature?: string
  commonWeight?: string
  commonShoeSize?: string
  cardUrl?: string
  certificatesUrl?: string
}

/** A coupon of the vendor's member that an order may take. */
export interface TicketCoupon {
  couponNo: string
  /** The kind of coupon. */
  couponCode: string
  couponName: string
  /** See `discountTypes`. */
  discountType: string
  /** The amount, or the share that is still paid, such as 0.8. */
  discountNum: number
  discountPriceBegin?: number | null
  validDateType?: string | number | null
  beginDatetime?: string | null
  endDatetime?: string | null
}

/* ---------- orders ---------- */

/** The holder of a ticket in an order request. */
export interface TicketCredentialRequest {
  name: string
  certificateNo: string
  mobile: string
  height?: string
  weight?: string
  shoeSize?: string
  skisType?: string
  idCode: IdCode
  cardUrl: string
  certificatesUrl: string
}

export interface TicketOrderLineRequest {
  distCode: string
  goodsCode: string
  goodsName: string
  price: number
  quantity: number
  scenicCode: string
  productCode: string
  parentGoodsCode?: string
  ticketCode: string
  openDiff: Switch
  /** The slot's code, name, begin and end, joined by ";". */
  timeSlot?: string
  timeFrameCode?: string
  subAreaCode?: string
  subAreaName?: string
  credentials?: TicketCredentialRequest[]
}

/** The request body of `/api/hotel/bookOrder.json`, which returns the order's number. */
export interface TicketOrderRequest {
  hotelGroupCode: string
  hotelCode: string
  clientChannel: string
  channel: string
  linkName: string
  linkMobile: string
  certificateNo: string
  occDate: string
  openid?: string
  memberId?: string
  memberName?: string
  memberToken?: string
  memberNo?: string
  cardLevel: string
  cardType: string
  remark: string
  faceUrl: string
  distributorId: string
  distributorOpenId: string
  shareOpenid: string
  ticketOrders: TicketOrderLineRequest[]
  orderType: number
  appid: string
  componentAppid: string
  logoUrl: string
  unitCode: string
  couponNo?: string
  shopOrderNo?: string
  ticketGoodsSpecDiffPriceDto?: {
    hotelGroupCode: string
    rsvDate: string
    goodsCode: string
    specGroupCode: string
    specValue: string
  }
}

/** A ticket's code in an order. */
export interface TicketVoucher {
  name?: string
  ticketInnerNo?: string | null
  barcode?: string | null
  isUse?: Switch | null
  isCancel?: Switch | null
  rsvSrcNo?: string | null
  certificateNo?: string | null
}

/** A ticket with its holder. */
export interface TicketCredential extends TicketVoucher {
  id?: string | number | null
  name: string
  mobile?: string | null
  idCode?: IdCode | null
  certificateNo: string
  seatNumber?: string | null
}

export interface TicketOrderLine {
  productCode: string
  goodsCode: string
  goodsName: string
  skuMainGoodsName?: string | null
  skuDesc?: string | null
  ticketGenre?: string | null
  isRefundPart?: Switch | null
  /** "T": the ticket is a points card, whose points are used up at check points. */
  isOpenPoint?: Switch | null
  timeFrameDesc?: string | null
  startDate?: string | null
  endDate?: string | null
  quantity: number
  returnNum?: number | null
  alreadyCheckNum?: number | null
  /** For one ticket. */
  price: number
  seatNumber?: string | null
  ticketInnerNo?: string | null
  rsvSrcNo?: string | null
  orderCode?: string | null
  credentials?: TicketCredential[] | null
  detailList?: TicketVoucher[] | null
}

/** A product as it was booked. */
export interface BookedTicket {
  productCode: string
  goodsCode: string
  goodsName: string
  quantity: number
  occDate: string
  cancelCondition?: string | null
  cancelPrehour?: number | null
}

export interface TicketOrder extends Pick<CancelRule, 'cancelCondition' | 'cancelRules'> {
  mainOrderCode: string
  hotelCode: string
  assistCheckNo?: string | null
  occDate: string
  createDatetime: string
  ticketGenre?: string | null
  totalPrice: number
  couponName?: string | null
  couponValue?: number | null
  linkName: string
  linkMobile: string
  /** See `paymentStates`. */
  paySta: string
  /** See `bookingStates`. */
  sta: string
  /** "1": reviewed. */
  commentSta?: string | null
  /** The time left to pay. */
  leftTimeSeconds?: number | null
  payConfigType?: string | null
  sourceChannel?: string | null
  ticketOrders?: TicketOrderLine[] | null
  ticketOrdersList?: BookedTicket[] | null
}
