/*
 * Generates reviews for one of the shop's goods from a short list of opinions.
 */
import type { VendorReview } from '@/components/vendorReviews/api'
import { goods } from '../world'
import { writeReviews, type Opinion } from './writing'

/** Buyers' reviews of the goods in the vendor's shop. */

const opinions: Opinion[] = [
  { text: '和描述的一样，第二次买了。', score: 5, pictures: 1 },
  { text: '包装很用心，送人有面子。', score: 5, pictures: 2, reply: '谢谢支持，节日前记得早点下单。' },
  { text: '物流慢了一天，东西没问题。', score: 4, reply: '雨天山路封闭耽误了，抱歉久等。' },
  { text: '用的时候要提前打电话预约，别白跑。', score: 4 },
  { text: '一般般，这个价钱也还行。', score: 3 },
  { text: '', score: 5 },
]

/**
 * Accepts either of an item's two ids. There is one review for about 90 sold, so 450 sold give 5
 * and 44 sold give none.
 */
export function goodsReviews(goodsId?: string): VendorReview[] {
  const item = goods.find((one) => one.goodsId === goodsId || one.id === goodsId)
  if (!item) return []
  const { id, sold, pictures } = item
  return writeReviews(opinions, { seed: Number(id), count: Math.round(sold / 90), pictures })
}
