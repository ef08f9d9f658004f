import type { Freight, GoodsLine } from '@/pages/shopPKG/marlix/checkout/request'
import { boxPrice } from './activities'
import { findGoods, skuRecord } from './catalogue'

/**
 * The delivery fee. It is lower within the province. Outside of it, fresh goods can't be sent, and the fee for heavy
 * ones is paid on arrival.
 */

const HOME = '贵州省'
const FRESH = '84004'
const HEAVY = '84005'
const POSTAGE_PAID = '84008'

/** The usual price of the goods, even if they are bought for less. */
function worthOf({ goodsId, skuId, number }: GoodsLine): number {
  const box = boxPrice(goodsId)
  if (box !== undefined) return box * number
  const sku = skuRecord(goodsId).stock?.find((one) => one.skuId === skuId)
  return Number((sku ?? findGoods(goodsId)).price) * number
}

export function freightOf(line: GoodsLine, province = ''): Freight | null {
  const goodsId = `${line.goodsId}`
  const amount = worthOf(line)
  if (goodsId === POSTAGE_PAID) return null
  const isHome = province === HOME
  if (!isHome && goodsId === FRESH) return { resultCode: 1, deliveryPrice: 0, chargingType: 1 }
  if (!isHome && goodsId === HEAVY) return { resultCode: 0, deliveryPrice: 25, chargingType: 3, freeDeliveryPrice: '' }
  const [price, free] = isHome ? [8, 300] : [15, 500]
  return { resultCode: 0, chargingType: 1, deliveryPrice: amount >= free ? 0 : price, freeDeliveryPrice: free }
}

/** The part of the delivery fee that is paid with the order, in yuan. */
export const prepaidFreight = (freight: Freight | null): number =>
  freight && freight.chargingType !== 3 ? Number(freight.deliveryPrice) : 0
