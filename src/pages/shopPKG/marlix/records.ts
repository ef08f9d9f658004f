import type { GroupState, VendorOrderRecord } from '@/utils/marlix/vendorOrder'

/**
 * The records of the vendor's shop: its goods, how they are sold, and the orders. Money is in yuan, with points beside
 * it. Switches are "T" and "F". Numbers may be strings.
 */

type Amount = number | string | null

/** A store where goods can be collected or used. The names of its fields depend on the endpoint. */
export interface ShopStore {
  /** The name that visitors know. */
  descript?: string | null
  name?: string | null
  address?: string | null
  address1?: string | null
  contact?: string | null
  phone?: string | null
  latitude?: Amount
  longitude?: Amount
  hotelLatitude?: Amount
  hotelLongitude?: Amount
}

export interface ShopGoodsConfig {
  /** When the sale begins and ends; an end in the year 2099 means none. */
  preStartTime?: string | null
  preEndTime?: string | null
  showSale?: 'T' | 'F' | null
  /** "T": `soldCustom` is shown as the number sold. */
  isSoldCustom?: 'T' | 'F' | null
  soldCustom?: Amount
  /** The card levels that may join a group, joined by ",". */
  memberLevelLimit?: string | null
}

export const goodsTypes = {
  /** Not delivered, but used within a period. */
  FOR_USE: '0',
  FOR_DELIVERY: '1',
  WITHOUT_COUPONS: '2',
} as const

export interface ShopGoods {
  id: string | number
  name: string
  logo?: string | null
  /** URLs joined by ",". */
  pictureUrl?: string | null
  price: Amount
  credit?: Amount
  /** The usual price, for comparison. */
  proposedPrice?: Amount
  stock?: Amount
  sold?: Amount
  /** 1: withdrawn. */
  onUnSale?: number | string | null
  /** The largest quantity of one purchase. */
  buyLimit?: Amount
  phone?: string | null
  hotelCode?: string | null
  hotelName?: string | null
  address?: string | null
  latitude?: Amount
  longitude?: Amount
  srcHotelGroupLogo?: string | null
  supplierName?: string | null
  hotelList?: ShopStore[] | null
  /** "1" by post, "2" collected, or both: "1,2". */
  deliveryLimit?: string | null
  /** See `goodsTypes`. Orders have other codes. */
  goodsType?: string | number | null
  invoice?: 'T' | 'F' | null
  refund?: 'T' | 'F' | null
  isGetCredit?: 'T' | 'F' | null
  /** How long the goods can be used after a purchase. */
  vrDateType?: string | null
  vrStartDate?: string | null
  vrEndDate?: string | null
  vrBeginDay?: Amount
  vrValidDays?: Amount
  /** HTML. */
  describeInfo?: string | null
  exchangeKnow?: string | null
  deliveryDescribe?: string | null
  /** "tour": its orders have codes of their own. */
  vrType?: string | null
  typeId?: string | number | null
  paymentMethod?: string | null
  /** The group buy in which the goods are also on offer. */
  groupGoodsId?: string | number | null
  shopGoodsConfig?: ShopGoodsConfig | null
}

/* ---------- specifications ---------- */

export interface SkuRecord {
  /** The specifications to choose from. Missing for goods without any. */
  skuItem?: { itemName: string; itemValue: { itemValueId: string | number; itemValue: string }[] }[] | null
  stock?: StockEntry[] | null
}

/** A combination of values, with its stock. */
export interface StockEntry {
  /** The ids of its values. */
  helpCode: string
  skuId: string | number
  skuPicture?: string | null
  stock: Amount
  price: Amount
  credit?: Amount
  goodsId: string | number
  originalPrice?: Amount
  /** JSON text of `GroupPrices`. */
  groupExtra?: string | null
}

/* ---------- flash sales and blind boxes ---------- */

/** Goods in a slot of a flash sale. */
export interface FlashGoods {
  id: string | number
  goodsId: string | number
  hotelId?: string | number | null
  /** The slot. */
  timesId: string | number
  startTime: string
  endTime: string
  price: Amount
  credit?: Amount
  /** How many are left. */
  number: Amount
  buyLimit?: Amount
}

export interface FlashResponse {
  goods?: ShopGoods | null
  flashGoods?: FlashGoods | null
  /** The vendor's time. */
  now: string
}

export interface FlashSlot {
  id: string | number
  /** "1" runs, "2" hasn't begun; all others are over. */
  status: string | number
  /** In ms, like the two other times. */
  startTimeLong: number | string
  endTimeLong: number | string
  nowTimeLong?: number | string | null
}

/** Goods in the list of a flash sale. */
export interface FlashEntry {
  id: string | number
  flashLogo?: string | null
  goodsName: string
  supplierName?: string | null
  hotelName?: string | null
  number?: Amount
  purchased?: Amount
  price: Amount
  proposedPrice?: Amount
  startTimeLong?: number | string | null
  /** The time of the day. */
  startTimeNew?: string | null
}

export interface BlindBox extends Omit<ShopGoods, 'price'> {
  price?: Amount
  /** The `goodsId` in an order for the box. */
  activityGoodsId: string | number
  activityPrice: Amount
  activityCredit?: Amount
  activityStock: Amount
  activityStartTime: string
  activityEndTime: string
  /** How many this visitor may still buy, and how many each visitor may buy. */
  canBuyNumber?: Amount
  limitNumber?: Amount
  /** The possible contents: one of them is in the box. */
  activityGoodsItemList?: BoxPrize[] | null
}

export interface BoxPrize {
  goodsId: string | number
  goodsName: string
  goodsLogo?: string | null
  hotelCode?: string | null
}

export interface BoxWinner {
  receiver?: string | null
  goodsName: string
}

/* ---------- group buys ---------- */

export interface GroupTier {
  groupNumber: Amount
  groupPrice: Amount
}

export interface GroupPrices {
  /** 1: a tier without a price has the campaign's, and all groups are of the first tier's size. */
  priceType?: number | string | null
  list?: GroupTier[] | null
}

/** Goods in a group buy. */
export interface GroupGoods {
  id: string | number
  activityGoodsId?: string | number | null
  goodsName?: string | null
  goodsLogo?: string | null
  groupPrice?: Amount
  /** The price for a visitor who buys alone. */
  goodsPrice?: Amount
  groupStock?: Amount
  /** "1": the size counts portions, else people. */
  groupType?: string | number | null
  groupNumber?: Amount
  /** JSON text of `GroupPrices`. */
  groupExtra?: string | null
  /** "T": prices depend on the specification. */
  skuFlag?: 'T' | 'F' | null
  groupStartTime?: string | null
  groupEndTime?: string | null
}

/** A visitor's entry in a group. */
export interface GroupEntry extends GroupState {
  /** "T": this visitor has opened the group. */
  isLeader: 'T' | 'F'
  /** The same for all entries of a group. */
  leaderOrderNo: string
  leaderOpenid: string
  openid: string
  nickName?: string | null
  groupHeadImgUrl?: string | null
  /** See `shopOrderStates`. */
  orderStatus: string | number
  /** How many portions this visitor has bought. */
  number?: Amount
  groupNumber?: Amount
}

export interface GroupDetail {
  shopGoods: ShopGoods
  supplierName?: string | null
  shopGroupGoods: GroupGoods
  shopGroupList?: GroupEntry[] | null
  /** How many people have bought in groups. */
  purchased?: Amount
  now: string
}

export interface SharedGroup {
  shopGroupGoods: GroupGoods
  shopGroupList?: GroupEntry[] | null
  /** "T": the visitor takes part in the group. */
  isON?: 'T' | 'F' | null
}

/* ---------- orders ---------- */

export interface ShopOrderCode {
  code: string
  /** "2" can be used. */
  status: string | number
  codeStartTime: string
  codeEndTime: string
  goodsName?: string | null
}

/** A coupon that redeems a purchase. */
export interface GoodsCoupon {
  couponNo: string
  /** "I" can be used, "U" was used; all others are void. */
  couponSta: string
  couponName: string
  couponStarttime: string
  couponEndtime: string
  /** "CKQ" in either: can be used several times. */
  discountType?: string | null
  pmsDiscountType?: string | null
  usedTimes?: Amount
  /** 0 or less: without a limit. */
  setTimes?: Amount
  isExternal?: 'T' | 'F' | null
  externalNo?: string | null
  /** HTML. */
  promotionRule?: string | null
}

export interface ShopOrderLine {
  id: string | number
  goodsId: string | number
  goodsName: string
  goodsLogo?: string | null
  price: Amount
  actualNumber?: Amount
  /** The contents of the blind box. */
  boxGoodsName?: string | null
  counponList?: GoodsCoupon[] | null
  hotelList?: ShopStore[] | null
}

export interface ShopRefund {
  refundPrice?: Amount
  refundCredit?: Amount
  /** The progress of the refund. */
  confirmReceiveStatus?: Amount
  /** "1" return and refund, "2" to "4" refund only. */
  confirmReceiveRefund?: string | number | null
  applyRefundDatetime: string
  goodsInfo?: string | null
  refundChoose?: string | null
  refundReason?: string | null
  /** URLs joined by ";". */
  refundPicture?: string | null
  agreeDeliveryTime?: string | null
  deliveryTime?: string | null
  deliveryCompanyName?: string | null
  deliveryNo?: string | null
  confirmReceiveTime?: string | null
  refundDatetime?: string | null
  /** When the refund was refused or withdrawn. `remark` is the reason. */
  notRefundTime?: string | null
  remark?: string | null
}

export interface ShopOrder extends VendorOrderRecord {
  id: string
  orderNo: string
  /** See `shopOrderStates`. */
  orderStatus: string
  /** "1" and "12" plain, "11" and "13" flash sale, "15" and "16" group, "blindBox". */
  original: string
  /** "Y": the blind box was opened. */
  notifyFlag?: string | null
  refund?: 'T' | 'F' | null
  /** "entity", "coupon", "pack", "ticket" or "tour". */
  goodsType: string
  /** See `deliveryTypes`. */
  deliveryType?: string | null
  deliveryCode?: string | null
  deliveryCompanyName?: string | null
  deliveryNo?: string | null
  createDatetime: string
  contact?: string | null
  receiver?: string | null
  province?: string | null
  city?: string | null
  area?: string | null
  address?: string | null
  remark?: string | null
  /** The number of people or portions in the order's group. */
  groupNumberTotal?: Amount
  refundList?: ShopRefund[] | null
  codeList?: ShopOrderCode[] | null
  /** The names of the ordered goods. */
  listShopOrderItem?: Pick<ShopOrderLine, 'goodsId' | 'goodsName'>[] | null
  /** The lines of the order with all details. */
  listShopOrderItemVO?: ShopOrderLine[] | null
}

/** An order. If it was bought in a group, the group is included. */
export type ShopOrderResponse =
  ShopOrder | { shopOrder: ShopOrder; groupGoods?: GroupGoods | null; shopGroupList?: GroupEntry[] | null }
