/** The records that all features share through the store. Fields that a response may lack are optional. */

export interface City {
  areaCode: string
  name: string
  id: string
  /** The same as `name`, for pickers. */
  text: string
  /** `areaCode` or `id`, depending on who built the record: compare cities by `areaCode`. */
  value: string
  latitude: number
  longitude: number
  coverUrl: string
  areaType?: string
  tags?: string
  weatherIcon: string
  weatherWhiteIcon: string
  tmpMax: string
  tmpMin: string
  /** 1 for the area in which the back end has located the visitor. */
  boundaryStatus?: 0 | 1
}

/** The signed-in visitor. */
export interface UserInfo {
  token: string
  openId?: string
  id: string
  nick: string
  avatar: string
  phone: string
  mchUserId?: string
  mxMemberId?: string
  mxMemberToken?: string
  /** A JSON string whose `retVal` is the vendor's member record. */
  mxResult?: string
  /** 1: an active member. */
  status?: number
  /** The public profile. Sex: 0 male, 1 female; missing until it is set. */
  sex?: 0 | 1 | null
  /** 1: others may see the sex. */
  displaySexLabel?: 0 | 1 | null
  /** "YYYY-MM-DD" */
  birthday?: string | null
  /** The visitor's short text about themselves. */
  profile?: string | null
}

/** One card of the vendor's membership. Features that read more of its fields add them with `declare module`. */
export interface MxMemberCard {
  cardId: string
  cardNo: string
  cardLevel: string
  /** The level in words. */
  cardLevelDescript?: string
  cardType: string
  /** The last day of the card, as the vendor writes it. */
  dateEnd?: string
  /** Money that was paid in, in yuan. */
  accountBalance?: number
  /** Bonus money, in yuan. */
  accountTreatBalance?: number
  /** The sum of both, in fen. */
  accountAllBalance?: number
  pointBalance?: number
  /** The member's balance on all cards, in yuan. */
  memberBalanceUsable?: number
}

/** The visitor as the vendor's member; carries the fields of the card that was chosen last. */
export interface MxUserInfo extends MxMemberCard {
  memberId: string
  memberToken: string
  mobile: string
  name: string
  couponNum?: number
  cardLevelEndDate?: string
  cardListDto?: MxMemberCard[]
  pointCardListDto?: MxMemberCard[]
}

/** The signed-in ticket checker. */
export interface CheckUserInfo {
  userId: string
  name: string
  phone: string
  avatar: string
  /** The name of the staff member's role. */
  roleName: string
}

export interface HotelCity {
  code: string
  descript: string
  latitude?: number
  longitude?: number
  areaCode?: string
}

/** A position in GCJ-02, and the time in ms at which it was requested. */
export interface PhoneLocation {
  latitude: number
  longitude: number
  accuracy?: number
  /** How old the position was by then, in ms, if the phone only had an old one. */
  age?: number
  createTime: number
}

/** The days of a hotel stay as "YYYY-MM-DD", with their weekday names, and the number of nights. */
export interface StayCalendar {
  startDate: string
  startWeek: string
  endDate: string
  endWeek: string
  checkInDays: number
}

/** The keyword of the hotel search. */
export interface HotelKeyword {
  title?: string
  srcId?: string
  dataType?: string
  keywords?: string
  id?: string
}

/** The price, star and brand filter of the hotel search. Money in fen; `max` is `null` if there is no upper limit. */
export interface LevelPrice {
  range: [low: number, high: number]
  priceRadio: string
  maxView: number
  star: string[]
  starOption: { label: string; id: string; checked: boolean }[]
  resetRange: number
  brandList: { id: string; name: string }[]
  brand: { id?: string; name?: string }
  starDescribe: string[]
  priceDescribe: string
  min: number
  max: number | null
}

export interface TabItem {
  type: string
  name: string
  pickIcon: string
  notPickIcon: string
  pickColor: string
  notPickColor: string
}

/** URLs of the pictures that the operator sets for the whole app. */
export interface IconConfig {
  logo: string
  illustration: string
  myBgImg: string
  shareImg: string
  indexNoticeIcon: string
  scenicNoticeIcon: string
}

export interface CarPark {
  id: string
  areaId: string
  areaName: string
  /** The car park's number in fee queries. */
  outNum: string
  name: string
  address: string
  latitude: number | null
  longitude: number | null
  /** 0 also if the spaces aren't counted. */
  freeSpaceCount: number | null
  spaceCount: number | null
  pricingRules: string
  /** 1 for the car park with the visitor's selected car. */
  currentParting?: 0 | 1
  distance?: number
}
