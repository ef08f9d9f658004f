/** An order in the format of the vendor's shop. */

type Id = string | number

export interface GoodsLine {
  goodsId: Id
  number: number
  hotelCode?: Id | null
  hotelGroupCode: string
  skuId?: Id
  distributorId?: string
  distributorOpenId?: string
  distributorMemberId?: string
  /** For group buys. */
  groupNumber?: Id | null
  /** For flash sales. */
  id?: Id
  flashId?: Id
  timesId?: Id
  hotelId?: Id | null
  blindBoxId?: Id
}

export interface Recipient {
  contact: string
  receiver: string
  addressId?: Id
  province?: string
  city?: string
  area?: string
  address?: string
}

export interface ShopOrderRequest extends Recipient {
  listShopGoods: [GoodsLine]
  hotelGroupId: Id
  appid: string
  memberId?: string
  cardNo?: string
  openId?: string
  channel: 'wechat' | 'mini_app'
  deliveryType: '' | '1' | '2'
  scCouponNo: string | null
  totalPrice: number
  remark: string
  /** 1 and 12 plain, 11 and 13 flash sale, 15 and 16 group; the second of each for goods with codes of their own. */
  original: 1 | 12 | 11 | 13 | 15 | 16 | 'blindBox'

  /** For group buys. */
  groupGoodsId?: Id
  groupLeaderOpenid?: string
  leaderOrderNo?: string
  nickName?: string
  headImage?: string

  /** For flash sales. For blind boxes, `timesId` is the id of the box. */
  flashId?: Id
  timesId?: Id

  /** For blind boxes. */
  hotelCode?: string | null
  domain?: ''
  formId?: ''
  openid?: string
  memberToken?: string
  mobile?: string
  actualPrice?: number
  fromOriginal?: '0'
  cardLevel?: string
  cardId?: string
  cardLevelDescript?: string
  cardTypeDescript?: string
  cardType?: string
}

/** The vendor's fee for delivering goods to an address. */
export interface Freight {
  deliveryPrice?: number | string | null
  /** 3: paid on delivery. */
  chargingType?: number | string | null
  /** 1: the vendor doesn't deliver there. */
  resultCode?: number | string | null
  /** Orders from this total on are sent free of charge. */
  freeDeliveryPrice?: number | string | null
}

/** A coupon that can be used for an order. */
export interface ShopCoupon {
  couponNo: string
  couponName: string
  /** "FWQ": a service, shown by `couponTypeName`; "RF": a share of the price. */
  couponType: string
  couponTypeName?: string | null
  /** "MZ" and "LZ": also a share of the price. */
  discountType?: string | null
  /** In yuan, or the share that is left to pay, such as 0.85. */
  presentValue: number | string
  /** The discount on this order, in yuan. */
  discountPrice: number | string
  validFromDate: string
  validToDate: string
  /** "T": about to expire. */
  ifNeedExpireRemind?: 'T' | 'F' | null
}
