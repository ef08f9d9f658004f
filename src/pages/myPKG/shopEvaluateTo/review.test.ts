import { expect, it } from 'vitest'
import { answersOf, findFault, readReviewQuery } from './answers'
import type { ReviewForm, TagAnswer } from './answers'
import type { SceneRule } from './api'

const tag = (id: string) => ({ id, title: `标签${id}` })
const tags = (ruleId: string): SceneRule => ({
  ruleId,
  ruleType: 'TAG',
  ruleContent: { positive: { tagList: [tag('a'), tag('b')] }, negative: { tagList: [tag('c')] } },
})
const stars: SceneRule = { ruleId: 's', ruleType: 'SCORE' }
const words: SceneRule = { ruleId: 'w', ruleType: 'WORD' }

const form = (more: Partial<ReviewForm> = {}): ReviewForm => ({
  content: '',
  quality: 'NONE',
  imgUrlList: [],
  tags: {},
  scores: {},
  ...more,
})
const good: TagAnswer = { group: 'positive', chosen: ['b'] }

it.each([
  ['nothing is required', [], form(), undefined],
  ['only stars are required', [stars], form(), undefined],
  ['a tag was chosen for only one of two rules', [tags('1'), tags('2')], form({ tags: { 1: good } }), /标签/],
  ['the chosen tag is in the other group', [tags('1')], form({ tags: { 1: { ...good, group: 'negative' } } }), /标签/],
  ['the text is blank', [tags('1'), words], form({ tags: { 1: good }, content: ' \n' }), /文字/],
  ['everything is filled in', [tags('1'), words, stars], form({ tags: { 1: good }, content: '好' }), undefined],
])('checks whether something is missing if %s', (_, rules, filled, fault) => {
  if (fault) expect(findFault(rules, filled)).toMatch(fault)
  else expect(findFault(rules, filled)).toBeUndefined()
})

it('sends the chosen tags, and five stars if the buyer chose none', () => {
  const rules = [tags('1'), stars, { ...stars, ruleId: 't' }]
  expect(answersOf(rules, form({ tags: { 1: good }, scores: { t: 2 } }))).toEqual({
    tagList: [{ ruleId: '1', tag: [tag('b')] }],
    scoreList: [
      { ruleId: 's', score: 5 },
      { ruleId: 't', score: 2 },
    ],
  })
})

it.each([undefined, '', 'null', '{', '{"orderId":"1"}', '[]'])('returns undefined for the query %j', (text) =>
  expect(readReviewQuery(text)).toBeUndefined(),
)
