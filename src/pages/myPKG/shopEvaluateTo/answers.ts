import { listOf, textOf } from '@/utils/oddAnswers'
import type { NewReview, SceneRule, Tag } from './api'

/** What is reviewed, as the page of the order hands it over. */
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

/** Nothing where the link doesn't say what is reviewed. */
export function readReviewQuery(text = ''): ReviewQuery | undefined {
  try {
    const values = JSON.parse(text) as Record<string, unknown> | null
    const query = Object.fromEntries(FIELDS.map((name) => [name, textOf(values?.[name])])) as unknown as ReviewQuery
    return query.resourceId ? { ...query, resourceType: query.resourceType || 'ORDER' } : undefined
  } catch {
    return undefined
  }
}

/** The answer to a rule with tags: one of its groups, and what was chosen there. */
export interface TagAnswer {
  group: 'positive' | 'negative'
  chosen: Tag['id'][]
}
export const noTags = (): TagAnswer => ({ group: 'positive', chosen: [] })

export const MAX_STARS = 5

/** What the buyer has said so far; tags and stars by the rule's id. */
export interface ReviewForm {
  content: string
  quality: NewReview['quality']
  imgUrlList: string[]
  tags: Record<string, TagAnswer>
  scores: Record<string, number>
}

export const asksFor = (rules: readonly SceneRule[], type: SceneRule['ruleType']): boolean =>
  rules.some(({ ruleType }) => ruleType === type)

/** What is missing, in the words for the visitor. */
export function findFault(rules: readonly SceneRule[], form: ReviewForm): string | undefined {
  const { tagList } = answersOf(rules, form)
  if (tagList.length < rules.filter(({ ruleType }) => ruleType === 'TAG').length) {
    return '未填写标签评价，请检查并填写完成后重试'
  }
  if (asksFor(rules, 'WORD') && !form.content.trim()) return '未填写文字评价，请检查并填写完成后重试'
}

/** The answers to the rules with tags and with stars. */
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
