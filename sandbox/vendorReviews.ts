/*
 * Combines generated reviews with those that visitors write, and answers with pages, scores and
 * the items to score. A product is named by `commentSrc` together with either a goods id or a
 * hotel code. `reviewsOf` puts the `written` reviews before the generated ones of the matching
 * source, and both the pages and the scores of tickets and goods build on it. Rooms take their
 * score from the hotel instead.
 */
import type { GoodsType, Reviewed, ReviewScore, ReviewsPage, VendorReview } from '@/components/vendorReviews/api'
import type { NewReview, ScoringItem } from '@/pages/myPKG/evaluate/api'
import { state, vendor, vendorPage, type VendorPageQuery } from './server'
import { goodsTypes, ticketReviews } from './tickets/reviews'
import { findVendorOrder } from './vendorOrders/kinds'
import { goodsReviews } from './vendorReviews/goods'
import { roomReviews, roomScore, scoringItems } from './vendorReviews/rooms'
import { moment } from './world'

/** Reviews of everything that the vendor sells. Each kind of product is added to `sources`, by its `commentSrc`. */

type Asked = Pick<Reviewed, 'goodsId' | 'hotelCode'>

const sources: Record<string, (asked: Asked) => VendorReview[]> = {
  TICKET: ({ goodsId }) => ticketReviews(goodsId),
  ROOM: ({ hotelCode }) => roomReviews(hotelCode),
  SHOP: ({ goodsId }) => goodsReviews(goodsId),
}

/** Reviews written since the sandbox started, the newest first. */
const written = state<(VendorReview & Reviewed)[]>('vendorReviews', () => [])

/**
 * Rooms are matched by hotel, so a review counts for the whole hotel; everything else is matched
 * by goods id. A `commentSrc` without a source still returns what was written for it.
 */
function reviewsOf({ commentSrc, ...asked }: Reviewed): VendorReview[] {
  const what = commentSrc === 'ROOM' ? 'hotelCode' : 'goodsId'
  const mine = written.value.filter((one) => one.commentSrc === commentSrc && one[what] === asked[what])
  return [...mine, ...(sources[commentSrc]?.(asked) ?? [])]
}

/** The mean of all scores, to one decimal. There is no score if there are no reviews. */
function scoreOf(asked: Reviewed): ReviewScore {
  // The score comes from the hotel's record, so new reviews don't move it. An unknown hotel gives
  // an empty object, which the score call drops for want of a `commentScore`.
  if (asked.commentSrc === 'ROOM') return roomScore(asked.hotelCode) ?? {}
  const scores = reviewsOf(asked).map(({ commentScore }) => commentScore ?? 0)
  const sum = scores.reduce((all, one) => all + one, 0)
  // Scores of 5, 4 and 4 average 4.33 and give 4.3. With no scores, `null` avoids dividing 0 by 0.
  return { commentScore: scores.length ? Math.round((sum / scores.length) * 10) / 10 : null, itemScoreList: [] }
}

export default [
  vendor.post<{ result: number; retVal: ReviewsPage | null }, Reviewed & VendorPageQuery & { goodsTypeName?: string }>(
    '/api/member/queryCommentPage',
    ({ params }) => {
      const { goodsTypeName } = params
      const found = reviewsOf(params).filter((one) => !goodsTypeName || one.goodsTypeName === goodsTypeName)
      // The vendor sends `null` instead of an empty page.
      return { result: 0, retVal: found.length ? vendorPage(found, params) : null }
    },
  ),
  vendor.relay<{ result: number; retVal: ReviewScore[] }, Omit<Reviewed, 'goodsId'> & { goodsId?: string | string[] }>(
    '/crm/v2/queryCommentScore',
    ({ params }) => ({
      result: 0,
      retVal: [params.goodsId ?? '']
        .flat()
        .map((goodsId) => ({ goodsId, ...scoreOf({ ...params, goodsId }) }))
        // Products without a score have no record.
        .filter(({ commentScore }) => commentScore),
    }),
  ),
  vendor.relay<{ result: number; retVal: GoodsType[] }>('crm/v2/listCommentGoodsTypes', () => ({
    result: 0,
    retVal: goodsTypes,
  })),

  vendor.relay<{ result: number; retVal: { datas: ScoringItem[] } }>(
    '/platform-member/crm/v2/queryCommentItemConfig',
    () => ({ result: 0, retVal: { datas: scoringItems.map(({ code, name, isHalt }) => ({ code, name, isHalt })) } }),
  ),
  vendor.post<null, NewReview>('/api/member/saveComment.json', ({ params, visitor }) => {
    // Runs first, so that an unknown order, or one that its `review` refuses, stops the call
    // before anything is stored.
    findVendorOrder(params.orderNo ?? '', visitor).review()
    // The time is set last and replaces any that was sent. Adding at the front keeps the newest
    // first.
    written.value.unshift({ ...params, commentDatetime: moment() })
    return null
  }),
]
