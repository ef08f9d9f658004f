import { $http } from '@/utils/http'
import { listOf } from '@/utils/oddAnswers'

/** A label under which the operator recommends products of an area. */
export interface BizLabel {
  id: string
  name: string
}

export interface RecommendedArticle {
  id: string
  name: string
  intro?: string | null
  image?: string | null
}

export const fetchLabels = (areaCode?: string) =>
  $http.load<BizLabel[]>('/bizLabel/queryForBizLabels', { status: 1, areaCode }).then(listOf<BizLabel>)

/** All articles of a label. */
export const fetchArticles = (labelId: string) =>
  $http
    .load<RecommendedArticle[]>('/bizLabel/queryForArticles', { id: labelId, status: 1 })
    .then(listOf<RecommendedArticle>)
