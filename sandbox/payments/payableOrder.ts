/** Something that is paid at the platform's pay service. Money in fen. */
export interface PayableOrder {
  /** Under which the pay service knows it. */
  payNo: string
  visitorId: string
  amount: number
  /** The pay service's kind of order: 20 is a recharge. */
  businessTypeId: number
  /** Its id where it was ordered. */
  orderId: string
  /** Says no to what can't be paid, or not any more. */
  checkUnpaid: () => void
  pay: () => void
}
