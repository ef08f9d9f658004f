import type { ProductReview, ReviewQuery } from '@/components/shop/reviews'
import { features, page, picture, refuse, state, visitors } from './server'
import { moment, products } from './world'

/** A buyer's review of a product in the operator's shop. */
export interface KeptReview extends ProductReview {
  fromUserId: string
  resourceId: string
}

/** The buyer, the stars, the text, the number of pictures, and the tags. */
type Said = [from: string, score: number, content: string, pictures?: number, tags?: string[]]

const said: Record<string, Said[]> = {
  3001: [
    ['1005', 5, '茶汤清亮，第三泡还有甜味。包装里附了手写的采摘日期，很用心。', 4, ['新茶鲜爽', '包装用心']],
    ['1001', 4, '送给长辈的，说比去年的好。罐子有一点压痕，不影响喝。', 1, ['适合送礼']],
    ['1008', 1, '等了六天才发货，催了两次客服。', 0, ['发货慢']],
    ['1007', 5, '好喝，回购第三次了。', 3],
    ['1010', 5, ''],
  ],
  3003: [['1006', 5, '孩子最爱玫瑰味，油纸包得像小时候的点心铺。', 2, ['地道']]],
  3010: [['1009', 4, '七点半那班人最多，灯全亮了才好看。', 3, ['风景好', '值得一去']]],
  3011: [['1006', 5, '孩子回来说，米饭要吃完，因为插秧很累。', 1, ['老师负责']]],
}

const reviews = state<KeptReview[]>('shopReviews', () =>
  Object.entries(said).flatMap(([resourceId, list]) =>
    list.map(([fromUserId, score, content, pictures = 0, tags = []], index): KeptReview => {
      const { avatar, nick } = visitors.value.find(({ id }) => id === fromUserId)!
      return {
        id: `${resourceId}${index + 1}`,
        resourceId,
        fromUserId,
        fromUserInfo: { avatar, nick },
        content,
        quality: score > 3 ? 'GOOD' : 'BAD',
        scoreList: ['商品质量', '物流服务'].map((ruleTitle) => ({ ruleTitle, score })),
        tagList: tags.length ? [{ ruleTitle: '商品印象', tag: tags.map((title) => ({ title })) }] : [],
        imgUrlList: Array.from({ length: pictures }, (_, at) => picture(`goods/${resourceId}-${index}${at}.jpg`)),
        commentTime: moment(-3 - 8 * index, '20:16:00'),
      }
    }),
  ),
)

/** Adds a buyer's review at the top of the list. */
export function addReview(review: Omit<KeptReview, 'id' | 'commentTime'>): void {
  if (!products.some(({ id }) => id === review.resourceId)) refuse('商品不存在')
  reviews.value.unshift({ ...review, id: `${Date.now()}`, commentTime: moment() })
}

const kinds: Partial<Record<string, (review: KeptReview) => unknown>> = {
  IMG: ({ imgUrlList }) => imgUrlList?.length,
  GOOD: ({ quality }) => quality === 'GOOD',
  BAD: ({ quality }) => quality === 'BAD',
}

export default [
  features.post<{ records: ProductReview[]; total: number }, ReviewQuery>('/comment/queryForPage', ({ params }) => {
    const wanted = kinds[params.queryType ?? ''] ?? (() => true)
    return page(
      reviews.value.filter((review) => review.resourceId === params.resourceId && wanted(review)),
      params,
    )
  }),
  features.post<null, { id: string }>('/comment/deleteComment', ({ params, visitor }) => {
    const review = reviews.value.find(({ id }) => id === params.id) ?? refuse('评价不存在')
    if (review.fromUserId !== visitor.id) refuse('只能删除自己的评价')
    reviews.value = reviews.value.filter((one) => one !== review)
    return null
  }),
  features.post<null, { id: string }>('/comment/reportComment', ({ params, visitor }) => {
    const review = reviews.value.find(({ id }) => id === params.id) ?? refuse('评价不存在')
    if (review.fromUserId === visitor.id) refuse('不能举报自己的评价')
    return null
  }),
]
