/** An order that is paid through the platform's pay service. Money in fen. */
export interface PayableOrder {
  /** The order's number at the pay service. */
  payNo: string
  visitorId: string
  amount: number
  /** The pay service's kind of order. */
  businessTypeId: number
  /** The order can't be paid from the member's balance. */
  refusesBalance?: boolean
  /** The order's id in the service that took it. */
  orderId: string
  /** Refuses if the order can't be paid, or no longer can. */
  checkUnpaid: () => void
  pay: () => void
}
