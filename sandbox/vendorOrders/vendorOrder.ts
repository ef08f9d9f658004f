import type { MxOrderSummary } from '@/utils/marlix/orders'

/** An order at the vendor, of any kind. */
export interface VendorOrder {
  /** The record for the list of all orders. */
  summary: MxOrderSummary
  /** The amount due, in yuan. */
  amount: number
  /** Refuses if the order can't be paid, or no longer can. */
  checkUnpaid: () => void
  pay: () => void
  cancel: () => void
  review: () => void
}
