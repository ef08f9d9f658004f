/**
 * The codes of the vendor's orders and coupons. The sandbox uses them too, so this module mustn't import anything that
 * needs a browser.
 */

/** The progress of an order for rooms, tickets or a package: its `sta`. The vendor has more codes. */
export const bookingStates = {
  UNCONFIRMED: 'W',
  READY: 'R',
  /** The guest has arrived, or the tickets are used in part. */
  IN_USE: 'I',
  DONE: 'O',
  CANCELLING: 'C',
  CANCELLED: 'X',
  FAILED: 'F',
  /** The guest never arrived. For packages, the same as `DONE`. */
  NO_SHOW: 'N',
} as const

/** The payment of an order for rooms, tickets or a package: its `paySta`. */
export const paymentStates = {
  ERROR: '-1',
  UNPAID: '0',
  /** A ticket that was paid but not booked, or an unpaid package. */
  UNBOOKED: '1',
  PAID: '2',
  FAILED: '3',
  REFUNDING: '4',
  REFUNDED: '5',
  REFUND_FAILED: '6',
  REFUNDED_IN_PART: '7',
  /** Some rooms have this instead of `REFUNDED`. */
  ROOM_REFUNDED: '8',
  PENDING: '9',
} as const

/** The progress of an order in the vendor's shop: its `orderStatus`. */
export const shopOrderStates = {
  CLOSED: '0',
  UNPAID: '1',
  CANCELLED: '2',
  PAID: '3',
  REFUNDING: '4',
  REFUNDED: '5',
  SENT: '6',
  TO_REVIEW: '7',
  DONE: '9',
} as const

/** How the vendor's shop delivers an order: its `deliveryType`, which is empty if there is nothing to deliver. */
export const deliveryTypes = { POST: '1', PICKUP: '2', OTHER: '3' } as const

/** The `state` of a group buy. */
export const groupStates = { OPEN: '1', FAILED: '2', FULL: '3' } as const

/**
 * The states of orders of all kinds: their `orderStatus` in the list of orders. For the vendor's shop, 2 and 5 are the
 * other way round than in `shopOrderStates`.
 */
export const mxOrderStates = {
  CLOSED: 0,
  UNPAID: 1,
  REFUNDED: 2,
  READY: 3,
  REFUNDING: 4,
  CANCELLED: 5,
  /** Goods of the vendor's shop have been sent instead. */
  EXPIRED: 6,
  TO_REVIEW: 7,
  DONE: 9,
  IN_USE: 11,
  GROUP_OPEN: 100,
  GROUP_FAILED: 200,
} as const

/** The `couponType` of a coupon. The vendor has more of them: most take off an amount. */
export const couponTypes = { SERVICE: 'FWQ', RATE: 'RF', FREE_NIGHT: 'FR' } as const

/** What a coupon takes off, perhaps only above a minimum total: its `discountType`. */
export const discountTypes = { AMOUNT: 'LJ', AMOUNT_ABOVE: 'MJ', RATE: 'LZ', RATE_ABOVE: 'MZ' } as const

/** Whether a coupon leaves a share of the price to be paid, instead of taking off an amount. */
export const isRate = ({ discountType }: { discountType?: string | null }): boolean =>
  discountType === discountTypes.RATE || discountType === discountTypes.RATE_ABOVE

/** When a room or ticket can be cancelled: its `cancelCondition`. */
export const cancelConditions = {
  ANYTIME: 'UL',
  NEVER: 'NC',
  /** Free until `cancelPrehour` hours after the base time. */
  IN_TIME: 'DT',
  /** By `cancelRules`. */
  BY_RULES: 'CC_RULE',
  /** With a deduction, which the app doesn't offer. */
  DEDUCTED: 'CC_UP',
} as const
export type CancelCondition = (typeof cancelConditions)[keyof typeof cancelConditions]
