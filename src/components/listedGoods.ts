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
  /** Some lists of the platform call the two so. */
  productCoverUrl?: string | null
  currentPrice?: number | null
  /** Points that are paid beside the price. */
  credit?: number | null
  /** The usual price, struck through. */
  proposedPrice?: number | null
}
