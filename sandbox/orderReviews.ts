import type { NewReview, SceneRule } from '@/pages/myPKG/shopEvaluateTo/api'
import { features, refuse } from './server'
import { findOrder } from './shop/orders'
import { addReview } from './shopReviews'

/** The review form for each kind of product, and the reviews that buyers send. */

const group = (title: string, ruleId: string, ...names: string[]) => ({
  title,
  tagList: names.map((name, index) => ({ id: `${ruleId}${index + 1}`, title: name })),
})
const tags = (ruleId: string, ruleTitle: string, good: string[], bad: string[]): SceneRule => ({
  ruleId,
  ruleType: 'TAG',
  ruleTitle,
  ruleContent: { positive: group('满意', `${ruleId}1`, ...good), negative: group('不满意', `${ruleId}2`, ...bad) },
})
const stars = (ruleId: string, ruleTitle: string): SceneRule => ({ ruleId, ruleType: 'SCORE', ruleTitle })
const words = (ruleId: string, ruleTitle = '文字评价'): SceneRule => ({ ruleId, ruleType: 'WORD', ruleTitle })

const rules: Record<string, SceneRule[]> = {
  GOODS: [
    tags('11', '商品印象', ['品质好', '包装用心', '适合送礼', '发货快'], ['与描述不符', '包装破损', '发货慢']),
    stars('12', '商品质量'),
    stars('13', '物流服务'),
    words('14'),
  ],
  TICKET: [
    tags('21', '游玩印象', ['风景好', '值得一去', '适合带孩子'], ['排队久', '人太多']),
    stars('22', '游玩体验'),
    words('23'),
  ],
  COUPON: [stars('31', '消费体验'), words('32')],
  HOTEL: [stars('41', '卫生'), stars('42', '服务'), words('43')],
  // Parents only give stars.
  EDUCATION: [stars('51', '课程内容'), stars('52', '带队老师')],
}

export default [
  features.post<{ list: SceneRule[] }, { scene: string }>('/comment_rule/query_scene_rule', ({ params }) => ({
    list: rules[params.scene] ?? [],
  })),

  features.post<null, NewReview>('/comment/saveComment', ({ params, visitor }) => {
    const { scene, resourceId, quality, content, imgUrlList, ext } = params
    const order = findOrder(visitor, params.referenceId)
    if (!order.commentFlag) refuse('该订单已评价，感谢支持')
    const asked = rules[scene] ?? []
    const titleOf = (id: string) => asked.find(({ ruleId }) => ruleId === id)?.ruleTitle ?? refuse('评价项不存在')
    if (asked.some(({ ruleType }) => ruleType === 'WORD') && !content.trim()) refuse('请填写评价内容')
    const { id, avatar, nick } = visitor
    addReview({
      fromUserId: id,
      fromUserInfo: { avatar, nick },
      resourceId,
      quality,
      content,
      imgUrlList,
      scoreList: ext.scoreList.map(({ ruleId, score }) => ({ ruleTitle: titleOf(ruleId), score })),
      tagList: ext.tagList.map(({ ruleId, tag }) => ({ ruleTitle: titleOf(ruleId), tag })),
    })
    order.commentFlag = 0
    return null
  }),
]
