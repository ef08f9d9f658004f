import { listOf, textOf } from '@/utils/requests/oddAnswers'
import type { NewReview, SceneRule, Tag } from './api'

/** The subject of a review, as passed by the order's page. */
export interface ReviewQuery {
  headLogo: string
  headName: string
  resourceId: string
  resourceName: string
  resourceType: string
  orderId: string
  subMchId: string
  scene: string
}

const FIELDS = ['headLogo', 'headName', 'resourceId', 'resourceName', 'resourceType', 'orderId', 'subMchId', 'scene']

/** `undefined` if the link doesn't say what is to be reviewed. */
export function readReviewQuery(text = ''): ReviewQuery | undefined {
  try {
    const values = JSON.parse(text) as Record<string, unknown> | null
    const query = Object.fromEntries(FIELDS.map((name) => [name, textOf(values?.[name])])) as unknown as ReviewQuery
    return query.resourceId ? { ...query, resourceType: query.resourceType || 'ORDER' } : undefined
  } catch {
    return undefined
  }
}

/** The buyer's answer to a rule with tags: one of its groups, and the tags chosen in it. */
export interface TagAnswer {
  group: 'positive' | 'negative'
  chosen: Tag['id'][]
}
export const noTags = (): TagAnswer => ({ group: 'positive', chosen: [] })

export const MAX_STARS = 5

/** The buyer's input so far. Tags and stars are stored by the rule's id. */
export interface ReviewForm {
  content: string
  quality: NewReview['quality']
  imgUrlList: string[]
  tags: Record<string, TagAnswer>
  scores: Record<string, number>
}

export const asksFor = (rules: readonly SceneRule[], type: SceneRule['ruleType']): boolean =>
  rules.some(({ ruleType }) => ruleType === type)

/** Returns a message for the visitor if something is missing. */
export function findFault(rules: readonly SceneRule[], form: ReviewForm): string | undefined {
  const { tagList } = answersOf(rules, form)
  if (tagList.length < rules.filter(({ ruleType }) => ruleType === 'TAG').length) {
    return '未填写标签评价，请检查并填写完成后重试'
  }
  if (asksFor(rules, 'WORD') && !form.content.trim()) return '未填写文字评价，请检查并填写完成后重试'
}

/** The buyer's answers to the rules with tags and with stars, as `NewReview` holds them. */
export function answersOf(rules: readonly SceneRule[], { tags, scores }: Pick<ReviewForm, 'tags' | 'scores'>) {
  const tagList = rules.flatMap(({ ruleId, ruleType, ruleContent }) => {
    const { group, chosen } = tags[ruleId] ?? noTags()
    const tag =
      ruleType === 'TAG' ? listOf<Tag>(ruleContent?.[group]?.tagList).filter(({ id }) => chosen.includes(id)) : []
    return tag.length ? [{ ruleId, tag: tag.map(({ id, title }) => ({ id, title })) }] : []
  })
  const scoreList = rules
    .filter(({ ruleType }) => ruleType === 'SCORE')
    .map(({ ruleId }) => ({ ruleId, score: scores[ruleId] ?? MAX_STARS }))
  return { tagList, scoreList }
}
