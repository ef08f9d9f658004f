/** The distributor whose link has led a visitor to the goods. They are paid for that. */
export type Promoter = {
  distributorId?: string
  distributorOpenId?: string
  distributorMemberId?: string
}

/**
 * What a visitor is about to buy. The goods pages pass it to the confirmation in the query. So it survives a reload,
 * and can't be mixed up with goods that the visitor has looked at before.
 */
export type Purchase = Promoter & {
  goodsId: string | number
  num: number
  /** The price of one, in yuan. */
  price: number | string
  /** The points for one. */
  credit?: number | string | null
  skuId?: string | number
  skuPicture?: string | null
  /** "1": by post, "2": collected, "": neither. */
  delivery: '' | '1' | '2'
  stock?: number | string | null
  originalPrice?: number | string | null

  /** `undefined` if the visitor buys alone and at the usual price. */
  productType?: 'flash' | 'blindBox' | 'group'

  /** The id of the blind box. `goodsId` is then the id under which the box is ordered. */
  activityGoodsId?: string | number

  /** Flash sales: the ids of the entry, of its goods and of the time slot. */
  flashId?: string | number
  flashGoodsId?: string | number
  timesId?: string | number
  hotelId?: string | number | null

  /** The group buy, and the size of the group. */
  groupGoodsId?: string | number
  groupNumber?: string | number | null
  /** The leader of the group that the visitor joins, and the leader's order. `undefined` for a new group. */
  groupLeaderOpenid?: string
  leaderOrderNo?: string
}
