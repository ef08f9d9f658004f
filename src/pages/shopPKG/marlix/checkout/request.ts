/** An order as the vendor's shop takes it. */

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
  /** Groups. */
  groupNumber?: Id | null
  /** Flash sales. */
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

  /** Groups. */
  groupGoodsId?: Id
  groupLeaderOpenid?: string
  leaderOrderNo?: string
  nickName?: string
  headImage?: string

  /** Flash sales, and blind boxes their own id. */
  flashId?: Id
  timesId?: Id

  /** Blind boxes. */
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

/** What the vendor wants for sending goods to an address. */
export interface Freight {
  deliveryPrice?: number | string | null
  /** 3: paid on delivery. */
  chargingType?: number | string | null
  /** 1: nothing is sent there. */
  resultCode?: number | string | null
  /** An order for so much is sent free of charge. */
  freeDeliveryPrice?: number | string | null
}

/** A coupon that an order can take. */
export interface ShopCoupon {
  couponNo: string
  couponName: string
  /** "FWQ": a service, shown by `couponTypeName`; "RF": a share of the price. */
  couponType: string
  couponTypeName?: string | null
  /** "MZ" and "LZ" are shares, too. */
  discountType?: string | null
  /** In yuan, or the share that is left to pay, such as 0.85. */
  presentValue: number | string
  /** What it takes off this order, in yuan. */
  discountPrice: number | string
  validFromDate: string
  validToDate: string
  /** "T": about to end. */
  ifNeedExpireRemind?: 'T' | 'F' | null
}
