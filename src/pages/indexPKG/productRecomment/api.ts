import { $http } from '@/utils/http'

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
  $http.load<BizLabel[]>('/bizLabel/queryForBizLabels', { status: 1, areaCode })

/** All articles of a label. */
export const fetchArticles = (labelId: string) =>
  $http.load<RecommendedArticle[]>('/bizLabel/queryForArticles', { id: labelId, status: 1 })
