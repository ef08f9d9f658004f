/** Goods as the grid shows them. Money and points are in hundredths. */
export interface ListedGoods {
  /** The goods at the vendor. The platform's own have none. */
  goodsId?: string | null
  /** The product of the platform, and the merchant who sells it. */
  id?: string
  saleMerchantId?: string | null
  name: string
  logo?: string | null
  price?: number | null
  /** The names of `logo` and `price` in some lists of the platform. */
  productCoverUrl?: string | null
  currentPrice?: number | null
  /** Points to pay on top of the price. */
  credit?: number | null
  /** The usual price, struck through. */
  proposedPrice?: number | null
}
