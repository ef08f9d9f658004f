/** Records of tour guides and their orders, as the feature service sends them. Money is in fen. */

export interface TourGuide {
  id: string
  name: string
  avatar?: string | null
  /** 0 to 5, by halves. */
  starLevel?: number | string | null
  tags?: string[] | null
  /** The scenic areas that the guide knows. "Scneic" is the back end's spelling. */
  tourRouteScneicList?: { scenicId: string; scenicName: string }[] | null
  /** 0: can't be booked from the list. */
  reserveFlag?: number | string | null
  /** The URL of a recording in which the guide introduces themselves. */
  voiceIntro?: string | null
  /** A value of the dictionary `tour_guide_language`. */
  language?: number | string | null
  meetingPoint?: string | null
  /** HTML. */
  introduction?: string | null
  /** Missing if the guide can only be booked by phone. */
  tourGuideProductDatePrice?: { priceDate: string; salePrice: number } | null
  bookingNotice?: string | null
  phone?: string | null
  /** 1: visitors can request a refund. */
  returnSet?: number | string | null
}

/** A guide's price on one day, and how many bookings are left. */
export interface DayPrice {
  priceDate: string
  salePrice: number
  /** How many bookings the day offers, and how many are taken. */
  inventory: number
  purchasedNumber: number
}

export interface GuideOrder {
  orderId: string
  /** The order's number at the pay service. */
  payParentNo: string
  /** The guide's id, name and portrait. */
  productId: string
  productName: string
  avatar?: string | null
  /** See `guideOrderStates`. May be a string. */
  status: number | string
  statusName?: string | null
  orderTime: string
  createTime?: string | null
  /** The day, with or without a time. */
  useTime: string
  quantity: number
  remark?: string | null
  purchaserName?: string | null
  purchaserPhone?: string | null
  paidPrice: number
  /** The codes that the guide scans; `status` 1: used. */
  ticketCode?: { code: string; status?: number | string | null }[] | null
}

/** The states that the app handles. `statusText` names them all. */
export const guideOrderStates = { UNPAID: 1, PAID: 5, REFUNDING: 7, READY: 10, DONE: 11 } as const

export const stateOf = ({ status }: Pick<GuideOrder, 'status'>): number => Number(status)

/** Paid, and not used yet. */
export const isRefundable = (order: Pick<GuideOrder, 'status'>): boolean =>
  stateOf(order) === guideOrderStates.PAID || stateOf(order) === guideOrderStates.READY
