import type { Purchase } from '../purchase'

const kinds = ['flash', 'blindBox', 'group'] as const
const deliveries = ['1', '2'] as const

/** What is to be bought, from the page's query. Nothing where the query can't be one of a purchase. */
export function readPurchase(query: Record<string, string>): Purchase | undefined {
  const num = Number(query.num)
  const price = Number(query.price)
  const isWhole = Number.isInteger(num) && num > 0 && query.price !== '' && price >= 0
  if (!query.goodsId || !isWhole) return undefined
  const productType = kinds.find((kind) => kind === query.productType)
  const delivery = deliveries.find((way) => way === query.delivery) ?? ''
  return { ...query, goodsId: query.goodsId, num, price, credit: Number(query.credit) || 0, delivery, productType }
}
