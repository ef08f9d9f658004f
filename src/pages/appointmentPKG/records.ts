/** Somebody who comes along with the visitor. */
export interface Companion {
  carryName: string
  carryCertificateType: string
  carryCertificateCode: string
}

/** One reservation of a visitor: a time in which they may enter a scenic area. */
export interface ReservationRecord {
  id: string
  scenicId: string
  scenicName: string
  /** The area as the reservation service keeps it. */
  reservationId: string
  reservationSessionId: string
  /** 1 reservation only, 2 tickets only, 3 reserve, then buy, 4 buying is reserving. */
  reservationType: number | string
  /** "YYYY-MM-DD" and twice "HH:mm". */
  reservationDate: string
  beginTime: string
  endTime: string
  createTime: string
  name: string
  phone: string
  /** Certificates go by their Chinese names. */
  certificateType: string
  certificateCode: string
  /** 1 with companions. */
  carryFlag: 0 | 1
  carryLst: Companion[]
  /** -1 too early, 0 may enter, 1 has entered, 2 cancelled, 3 expired, 4 over. May come as a text. */
  recordStatus: number | string
  /** What staff scan at the gate. */
  exchangeCode?: string | null
  coverPath?: string | null
}
