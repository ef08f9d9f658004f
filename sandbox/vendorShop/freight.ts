import type { Freight } from '@/pages/shopPKG/marlix/checkout/request'

/** What sending goods costs: little within the province. Fresh ones aren't sent further, heavy ones are paid there. */

const HOME = '贵州省'
const FRESH = '84004'
const HEAVY = '84005'
const POSTAGE_PAID = '84008'

export function freightOf(goodsId: string, amount: number, province = ''): Freight | null {
  if (goodsId === POSTAGE_PAID) return null
  const isHome = province === HOME
  if (!isHome && goodsId === FRESH) return { resultCode: 1, deliveryPrice: 0, chargingType: 1 }
  if (!isHome && goodsId === HEAVY) return { resultCode: 0, deliveryPrice: 25, chargingType: 3, freeDeliveryPrice: '' }
  const [price, free] = isHome ? [8, 300] : [15, 500]
  return { resultCode: 0, chargingType: 1, deliveryPrice: amount >= free ? 0 : price, freeDeliveryPrice: free }
}

/** What the order itself pays for it, in yuan. */
export const prepaidFreight = (freight: Freight | null): number =>
  freight && freight.chargingType !== 3 ? Number(freight.deliveryPrice) : 0
