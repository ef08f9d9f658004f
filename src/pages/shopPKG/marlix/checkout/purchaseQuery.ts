import type { Purchase } from '../purchase'

const kinds = ['flash', 'blindBox', 'group'] as const
const deliveries = ['1', '2'] as const

/** Reads the purchase from the page's query. `undefined` if the query doesn't contain a valid one. */
export function readPurchase(query: Record<string, string>): Purchase | undefined {
  const num = Number(query.num)
  const price = Number(query.price)
  const isWhole = Number.isInteger(num) && num > 0 && query.price !== '' && price >= 0
  if (!query.goodsId || !isWhole) return undefined
  const productType = kinds.find((kind) => kind === query.productType)
  const delivery = deliveries.find((way) => way === query.delivery) ?? ''
  return { ...query, goodsId: query.goodsId, num, price, credit: Number(query.credit) || 0, delivery, productType }
}
