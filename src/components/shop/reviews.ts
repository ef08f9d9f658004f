import { settings } from '@/settings'
import { $http } from '@/utils/requests/http'
import type { Page } from '@/utils/requests/http'

/** Buyers' reviews of a product of the operator's shop. */
export interface ProductReview {
  id: string
  fromUserId?: string | number | null
  fromUserInfo?: { avatar?: string | null; nick?: string | null } | null
  /** Whatever isn't "GOOD" or "BAD" has no mark. */
  quality?: string | null
  scoreList?: { ruleTitle: string; score: number }[] | null
  tagList?: { ruleTitle: string; tag?: { title: string }[] | null }[] | null
  content?: string | null
  imgUrlList?: string[] | null
  commentTime?: string | null
}

export interface ReviewQuery {
  /** The kind of product, by `$getScene`. */
  scene?: string
  /** The product's id. */
  resourceId: string
  queryType?: 'LATEST' | 'IMG' | 'GOOD' | 'BAD'
  pageNo: number
  pageSize: number
}

const path = (name: string) => `${settings.TQV_API}/comment/${name}`

export const fetchReviews = (query: ReviewQuery) =>
  $http.load<Page<ProductReview>>(path('queryForPage'), { resourceType: 'ORDER', ...query })

export const deleteReview = (id: string) => $http.ask(path('deleteComment'), { id })

export const reportReview = (id: string) => $http.ask(path('reportComment'), { id })
