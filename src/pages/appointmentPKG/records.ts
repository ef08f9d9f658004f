/** The reservation service's records of scenic areas and their visitors. */

/**
 * 1: reservation only; 2: tickets only; 3: reserve first, then buy a ticket; 4: buying a ticket is the reservation. May
 * come as a string.
 */
export type ReservationType = number | string

/** A scenic area in the list of areas that can be reserved. */
export interface ReservationAreaSummary {
  /** The area's id in the reservation service. */
  reservationId: string
  scenicName: string
  coverPath?: string | null
  /** "01" to "05" for 1A to 5A, "00" for none. */
  scenicLevel?: string | null
  areaTag?: string[] | null
  address?: string | null
  /** Both times are "HH:mm". */
  openingTime?: string | null
  endingTime?: string | null
}

/** The fields that an area's card shows. The record of a reservation has them too. */
export interface AreaFacts {
  scenicId: string
  scenicName: string
  scenicLevel?: string | null
  /** A reminder, as plain text. */
  tips?: string | null
  areaTag?: string[] | null
  description?: string | null
  openingTime?: string | null
  endingTime?: string | null
  /** Several numbers are separated by ",". */
  telephone?: string | null
  address?: string | null
  latitude?: number | string | null
  longitude?: number | string | null
}

/** How an area sells its tickets. */
export interface AreaShop {
  scenicId: string
  reservationType: ReservationType
  /** The tickets that the area itself sells, and the stores that sell them. */
  productIdList?: string[] | null
  relateShops?: string[] | null
}

export interface ReservationArea extends ReservationAreaSummary, AreaFacts, AreaShop {
  id: string
  scenicName: string
  subMerchantId?: string | null
  dateVoList?: { reservationDate: string }[] | null
}

/** Whether a visitor can reserve a time slot: its `sessionStatus`. */
export const sessionStates = {
  FREE: '1',
  OVER: '2',
  FULL: '3',
  /** The visitor has reserved it. */
  OWN: '4',
  /** It can't be reserved yet. */
  ANNOUNCED: '5',
} as const

/** A time slot of a day that visitors can reserve. */
export interface ReservationSession {
  reservationId: string
  reservationSessionId: string
  /** See `sessionStates`. */
  sessionStatus: string
  beginTime: string
  endTime: string
  /** How many places are taken, and how many there are. */
  useNum: number
  limitNum: number
  /** How many companions a visitor may bring. */
  maxPersonNum?: number | null
  /** The visitor's own reservation. */
  reservationRecordId?: string | null
}

/** A person who comes along with the visitor. */
export interface Companion {
  carryName: string
  carryCertificateType: string
  carryCertificateCode: string
}

/** A visitor's reservation: a time slot in which they may enter a scenic area. */
export interface ReservationRecord extends Partial<AreaFacts>, AreaShop {
  id: string
  scenicId: string
  scenicName: string
  /** The area's id in the reservation service. */
  reservationId: string
  reservationSessionId: string
  /** The date is "YYYY-MM-DD", the times are "HH:mm". */
  reservationDate: string
  beginTime: string
  endTime: string
  createTime: string
  name: string
  phone: string
  /** The document's name in Chinese. */
  certificateType: string
  certificateCode: string
  /** 1 if there are companions. */
  carryFlag: 0 | 1
  carryLst: Companion[]
  /** -1 too early, 0 may enter, 1 has entered, 2 cancelled, 3 expired, 4 over. May come as a string. */
  recordStatus: number | string
  /** The code that staff scan at the gate. */
  exchangeCode?: string | null
  coverPath?: string | null
}

/** The operator's notice for all visitors who want to reserve. */
export interface ReservationNotice {
  title: string
  content: string
  /** 1 if the notice has details. */
  detailFlag?: number | null
  /** The label of the button that opens the details. */
  detailTxt?: string | null
  detailTitle?: string | null
  /** HTML. */
  detailContent?: string | null
}
