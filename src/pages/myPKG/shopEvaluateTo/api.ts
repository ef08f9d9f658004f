import { fetchReviews } from '@/components/shop/reviews'
import type { ProductReview } from '@/components/shop/reviews'
import { settings } from '@/settings'
import { useStore } from '@/store'
import { destinationTime } from '@/utils/dates'
import { $http } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'

/** The requests of the review form for the operator's shop. */

export interface Tag {
  id: string | number
  title: string
}
export interface TagGroup {
  title?: string | null
  tagList?: Tag[] | null
}

/** A question of the review form about a kind of product. */
export interface SceneRule {
  ruleId: string
  ruleType: 'TAG' | 'SCORE' | 'WORD'
  ruleTitle?: string | null
  /** The tags to choose from, for "TAG". */
  ruleContent?: { positive?: TagGroup | null; negative?: TagGroup | null } | null
}

const canBeAnswered = ({ ruleType, ruleContent }: SceneRule) =>
  ruleType !== 'TAG' ||
  [ruleContent?.positive, ruleContent?.negative].some((group) => listOf<Tag>(group?.tagList).length)

export async function fetchSceneRules(scene: string): Promise<SceneRule[]> {
  const response = await $http.ask<{ list?: SceneRule[] | null }>(`${settings.TQV_API}/comment_rule/query_scene_rule`, {
    scene,
  })
  return listOf<SceneRule>(response?.list).filter(canBeAnswered)
}

export interface NewReview {
  /** The kind of product, by `$getScene`. */
  scene: string
  resourceId: string
  resourceType: string
  /** The order's id. */
  referenceId: string
  quality: 'GOOD' | 'BAD' | 'NONE'
  content: string
  imgUrlList: string[]
  anonymousFlag: 0
  origin: 'USER'
  ext: {
    tagList: { ruleId: string; tag: Tag[] }[]
    scoreList: { ruleId: string; score: number }[]
    subMchId: string
  }
}

/** How far the clocks of the phone and the back end may be apart. */
const CLOCKS_MS = 10_000

/** Whether the back end has a review by this visitor with the same content that was written after `since`. */
export async function hasArrived(
  { scene, resourceId, content, quality }: Pick<NewReview, 'scene' | 'resourceId' | 'content' | 'quality'>,
  since: number,
): Promise<true | undefined> {
  const { userInfo } = useStore()
  const newest = await fetchReviews({ scene, resourceId, queryType: 'LATEST', pageNo: 1, pageSize: 10 })
  const isSameReview = (review: ProductReview) =>
    `${review.fromUserId}` === `${userInfo.id}` &&
    (review.content ?? '') === content &&
    (review.quality || 'NONE') === quality &&
    destinationTime(review.commentTime ?? '') >= since - CLOCKS_MS
  return listOf(newest).some(isSameReview) || undefined
}

export const saveComment = (review: NewReview) =>
  $http.ask(`${settings.TQV_API}/comment/saveComment`, { ...review }).then(() => true)
