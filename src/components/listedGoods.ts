/** What the grid shows of goods. Money and points count in hundredths. */
export interface ListedGoods {
  /** The goods at the vendor. */
  goodsId?: string
  logo?: string | null
  name: string
  price: number
  /** Points that are paid beside the price. */
  credit?: number | null
  /** The usual price, struck through. */
  proposedPrice?: number | null
}
