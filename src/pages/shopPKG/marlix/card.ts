import { withQuery } from '@/kit/query'
import type { ShareRecord } from '@/utils/links/share'
import type { GoodsOnSale } from './goodsOnSale'
import type { GoodsLink } from './link'

/** The card that a visitor sends to a chat. It opens the goods for sale, even if it is sent from an order. */
export function goodsCard(goods: GoodsOnSale, { promoter, flashTimeSlotRelitionId }: GoodsLink): ShareRecord {
  const { distributorId, distributorOpenId } = promoter
  return {
    title: goods.name,
    imageUrl: goods.logo ?? undefined,
    path: withQuery('/pages/shopPKG/marlix/detail', {
      id: goods.box?.id ?? goods.id,
      ...(goods.box && { productType: 'blindBox' }),
      ...(goods.flash && { productType: 'flash', flashTimeSlotRelitionId }),
      ...(distributorId && { distributorOpenId, distributorId }),
    }),
  }
}
