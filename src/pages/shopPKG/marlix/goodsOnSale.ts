import { listOf } from '@/utils/requests/oddAnswers'
import type { BlindBox, FlashResponse, FlashGoods, ShopGoods } from './records'

/** Goods as a page offers them: at the usual price, in a flash sale or as a blind box. */
export interface GoodsOnSale extends ShopGoods {
  flash?: FlashGoods
  box?: BlindBox
}

/** Returns the goods with the price, the limits and the times of the flash sale. */
export function inFlashSale({ goods, flashGoods }: FlashResponse): GoodsOnSale {
  const { price, credit, buyLimit, number: stock, startTime: preStartTime, endTime: preEndTime } = flashGoods!
  return {
    ...goods!,
    price,
    credit,
    buyLimit,
    stock,
    flash: flashGoods!,
    shopGoodsConfig: { ...goods!.shopGoodsConfig, preStartTime, preEndTime },
  }
}

/** Converts a blind box to goods. Their `id` is the one under which the box is bought. */
export function asGoods(box: BlindBox): GoodsOnSale {
  const [prize] = listOf(box.activityGoodsItemList)
  return {
    ...box,
    id: box.activityGoodsId,
    price: box.activityPrice,
    credit: box.activityCredit,
    stock: box.activityStock,
    buyLimit: box.limitNumber,
    hotelCode: prize?.hotelCode ?? box.hotelCode,
    box,
    shopGoodsConfig: {
      ...box.shopGoodsConfig,
      preStartTime: box.activityStartTime,
      preEndTime: box.activityEndTime,
      showSale: 'T',
    },
  }
}
