import type { MxOrderSummary } from '@/utils/marlix/orders'

/** An order at the vendor, whatever was ordered. */
export interface VendorOrder {
  /** As the list of all orders shows it. */
  summary: MxOrderSummary
  /** What is to be paid, in yuan. */
  amount: number
  /** Says no to what can't be paid, or not any more. */
  checkUnpaid: () => void
  pay: () => void
  cancel: () => void
  review: () => void
}
