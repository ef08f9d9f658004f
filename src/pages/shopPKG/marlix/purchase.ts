/** Whose link has led a visitor to the goods: they are paid for that. */
export type Promoter = {
  distributorId?: string
  distributorOpenId?: string
  distributorMemberId?: string
}

/**
 * What a visitor is about to buy. The goods pages hand it to the confirmation as its query, so that a reload keeps it,
 * and nothing that was looked at before can slip in.
 */
export type Purchase = Promoter & {
  goodsId: string | number
  num: number
  /** Of one, in yuan. */
  price: number | string
  /** Points for one. */
  credit?: number | string | null
  skuId?: string | number
  skuPicture?: string | null
  /** "1" by post, "2" fetched, "" neither. */
  delivery: '' | '1' | '2'
  stock?: number | string | null
  originalPrice?: number | string | null

  /** How it is bought; alone and at the usual price if missing. */
  productType?: 'flash' | 'blindBox' | 'group'

  /** The blind box, where `goodsId` is the goods under which it is bought. */
  activityGoodsId?: string | number

  /** The goods in the sale, which have ids of their own, and the slot. */
  flashId?: string | number
  flashGoodsId?: string | number
  timesId?: string | number
  hotelId?: string | number | null

  /** The group buy, and the size of the group. */
  groupGoodsId?: string | number
  groupNumber?: string | number | null
  /** Whose group it is: the visitor's own, or that of the order named. */
  groupLeaderOpenid?: string
  leaderOrderNo?: string
}
