/** The codes of the operator's shop and its orders, and their names for visitors. Some codes have no such name. */

/* ---------- products ---------- */

/** The kinds of products, by their `businessTypeId`. A hotel sells rooms; tours are study tours. */
export const productKinds = { TICKET: '1', VOUCHER: '3', HOTEL: '4', GOODS: '5', TOUR: '8' } as const

export const businessTypeId: Readonly<Record<string, string>> = {
  [productKinds.TICKET]: '票务',
  [productKinds.VOUCHER]: '券类',
  [productKinds.HOTEL]: '酒店',
  [productKinds.GOODS]: '实物',
  [productKinds.TOUR]: '研学',
}

/** The features in a room's description, in this order: a flag of its `roomInfo`, and the text for it. */
export const hotelType = [
  { key: 'inWifi', value: 'WIFI' },
  { key: 'inAir', value: '空调' },
  { key: 'inTv', value: '电视' },
  { key: 'inBreakfast', value: '含早餐' },
] as const

/** By a room's `houseType`. */
export const roomType: Readonly<Record<string, string>> = {
  0: '大床房',
  1: '标准间',
  2: '三人间',
  3: '套房',
}

/* ---------- orders ---------- */

/** The states of an order: its `status`. */
export const orderStates = {
  UNPAID: 1,
  /** The order was cancelled before it was paid. */
  CANCELLED: 2,
  PAYING: 3,
  PAYMENT_FAILED: 4,
  /** Orders that can be used or sent have one of the states from `TICKET_PENDING` on instead. */
  PAID: 5,
  REFUND_REQUESTED: 6,
  REFUNDING: 7,
  REFUND_FAILED: 8,
  REFUNDED: 9,
  TICKET_PENDING: 10,
  TICKET_READY: 11,
  TICKET_USED: 12,
  ROOM_PENDING: 13,
  ROOM_READY: 14,
  ROOM_USED: 15,
  GOODS_PENDING: 16,
  GOODS_SENT: 17,
  GOODS_RECEIVED: 18,
  /** Also for study tours. */
  VOUCHER_READY: 19,
  VOUCHER_USED: 20,
  TICKET_EXPIRED: 21,
} as const

const { UNPAID, CANCELLED, PAYING, PAYMENT_FAILED, PAID } = orderStates
const { REFUND_REQUESTED, REFUNDING, REFUND_FAILED, REFUNDED } = orderStates
const { TICKET_PENDING, TICKET_READY, TICKET_USED, TICKET_EXPIRED, ROOM_PENDING, ROOM_READY, ROOM_USED } = orderStates
const { GOODS_PENDING, GOODS_SENT, GOODS_RECEIVED, VOUCHER_READY, VOUCHER_USED } = orderStates

export const status: Readonly<Record<string, string>> = {
  [UNPAID]: '待支付',
  [CANCELLED]: '已取消',
  [PAYING]: '支付中',
  [PAYMENT_FAILED]: '支付失败',
  [PAID]: '已支付',
  [REFUND_REQUESTED]: '退款申请中',
  [REFUNDING]: '退款中',
  [REFUND_FAILED]: '退款失败',
  [REFUNDED]: '已退款',
  [TICKET_PENDING]: '待出票',
  [TICKET_READY]: '待检票',
  [TICKET_USED]: '已检票',
  [ROOM_PENDING]: '待确认',
  [ROOM_READY]: '待入住',
  [ROOM_USED]: '已入住',
  [GOODS_PENDING]: '待发货',
  [GOODS_SENT]: '已发货',
  [GOODS_RECEIVED]: '已收货',
  [VOUCHER_READY]: '待使用',
  [VOUCHER_USED]: '已使用',
}

/** The states that the tabs of the visitor's orders combine. */
export const unpaidStates: readonly number[] = [UNPAID, PAYMENT_FAILED]
export const openStates: readonly number[] = [
  TICKET_PENDING,
  TICKET_READY,
  ROOM_PENDING,
  ROOM_READY,
  GOODS_PENDING,
  GOODS_SENT,
  VOUCHER_READY,
  TICKET_EXPIRED,
]
export const doneStates: readonly number[] = [TICKET_USED, ROOM_USED, GOODS_RECEIVED, VOUCHER_USED]
export const refundStates: readonly number[] = [REFUND_REQUESTED, REFUNDING, REFUND_FAILED, REFUNDED]

/** Why an order's codes no longer work, by its state. */
export const invalidCodeNotes: Readonly<Record<string, string>> = {
  [REFUNDED]: '订单已退款，核销码已失效',
  [TICKET_EXPIRED]: '门票已过期，核销码已失效',
}

/** The `payStatus` that rules out a refund. */
export const NOT_REFUNDABLE = 32

/* ---------- codes at the gate ---------- */

/**
 * Whether a code can be redeemed: the `status` in the responses to the staff. For orders it may also be one of the
 * `orderStates` from `TICKET_READY` on.
 */
export const redeemStates = {
  VALID: 0,
  /** The staff member may not redeem it. */
  FORBIDDEN: 1,
  USED: 2,
  WRONG_TIME: 3,
  UNKNOWN: 4,
} as const
