import { $http } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'

/** An article under one of the labels with which the operator recommends products. */
export interface RecommendedArticle {
  id: string
  name: string
  intro?: string | null
  image?: string | null
}

/** All articles of a label. */
export const fetchArticles = (labelId: string) =>
  $http
    .load<RecommendedArticle[]>('/bizLabel/queryForArticles', { id: labelId, status: 1 })
    .then(listOf<RecommendedArticle>)
