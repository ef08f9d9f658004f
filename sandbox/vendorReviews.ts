import type { GoodsType, Reviewed, ReviewsPage, VendorReview } from '@/components/vendorReviews/api'
import { vendor, vendorPage, type VendorPageQuery } from './server'
import { goodsTypes, ticketReviews } from './tickets/reviews'

/** What visitors say about what the vendor sells. Each kind joins in `sources`, by its `commentSrc`. */

type Asked = Pick<Reviewed, 'goodsId' | 'hotelCode'>

const sources: Record<string, (asked: Asked) => VendorReview[]> = {
  TICKET: ({ goodsId }) => ticketReviews(goodsId),
}

const reviewsOf = ({ commentSrc, ...asked }: Reviewed) => sources[commentSrc]?.(asked) ?? []

/** The mean of all scores, to one decimal; nothing where nobody has said anything. */
function scoreOf(asked: Reviewed): number | null {
  const scores = reviewsOf(asked).map(({ commentScore }) => commentScore ?? 0)
  return scores.length ? Math.round((scores.reduce((sum, one) => sum + one, 0) / scores.length) * 10) / 10 : null
}

export default [
  vendor.post<{ result: number; retVal: ReviewsPage }, Reviewed & VendorPageQuery & { goodsTypeName?: string }>(
    '/api/member/queryCommentPage',
    ({ params }) => {
      const { goodsTypeName } = params
      const found = reviewsOf(params).filter((one) => !goodsTypeName || one.goodsTypeName === goodsTypeName)
      return { result: 0, retVal: vendorPage(found, params) }
    },
  ),
  vendor.relay<
    { result: number; retVal: { goodsId: string; commentScore: number | null }[] },
    Omit<Reviewed, 'goodsId'> & { goodsId?: string | string[] }
  >('/crm/v2/queryCommentScore', ({ params }) => ({
    result: 0,
    retVal: [params.goodsId ?? '']
      .flat()
      .map((goodsId) => ({ goodsId, commentScore: scoreOf({ ...params, goodsId }) })),
  })),
  vendor.relay<{ result: number; retVal: GoodsType[] }>('crm/v2/listCommentGoodsTypes', () => ({
    result: 0,
    retVal: goodsTypes,
  })),
]
