/** Something that is paid at the platform's pay service. Money in fen. */
export interface PayableOrder {
  /** Under which the pay service knows it. */
  payNo: string
  visitorId: string
  amount: number
  /** The pay service's kind of order. */
  businessTypeId: number
  /** The members' balance can't pay for it. */
  refusesBalance?: boolean
  /** Its id where it was ordered. */
  orderId: string
  /** Says no to what can't be paid, or not any more. */
  checkUnpaid: () => void
  pay: () => void
}
