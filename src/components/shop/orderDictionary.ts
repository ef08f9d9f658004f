/** The names for the codes of the operator's shop and its orders. A code without an entry has no name. */

export const businessTypeId: Readonly<Record<string, string>> = {
  1: '票务',
  3: '券类',
  4: '酒店',
  5: '实物',
  8: '研学',
}

/** The state of an order. */
export const status: Readonly<Record<string, string>> = {
  1: '待支付',
  2: '已取消',
  3: '支付中',
  4: '支付失败',
  5: '已支付',
  6: '退款申请中',
  7: '退款中',
  8: '退款失败',
  9: '已退款',
  // Tickets.
  10: '待出票',
  11: '待检票',
  12: '已检票',
  // Hotel rooms.
  13: '待确认',
  14: '待入住',
  15: '已入住',
  // Goods.
  16: '待发货',
  17: '已发货',
  18: '已收货',
  // Vouchers.
  19: '待使用',
  20: '已使用',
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
