/*
 * Answers a fixed list of common questions, and files and lists visitors' suggestions. The
 * suggestions are kept by visitor id with the newest first, and paging relies on that order. The
 * daily limit is counted from the same lists, both when the app asks whether writing is forbidden
 * and when a suggestion is created.
 */
import type { CommonProblem, Suggestion } from '@/pages/myPKG/feedback/api'
import { app, page, picture, refuse, state, type PageQuery } from './server'
import { day, minutes, moment } from './world'

const problems: CommonProblem[] = [
  {
    problem: '买好的门票怎么入园？',
    answer: '在“我的订单”中打开门票，向检票口出示二维码即可入园。\n实名门票也可以直接刷身份证。',
  },
  {
    problem: '门票可以退吗？',
    answer: '以购买时的退改规则为准。可退的门票在订单详情中申请，款项在1至3个工作日内原路退回。',
  },
  {
    problem: '订单的发票在哪里开？',
    answer: '在“我的 - 订单发票”中选择已完成的订单，填写抬头后提交申请，电子发票会发送到您的邮箱。',
  },
  {
    problem: '预约后没有时间去，需要取消吗？',
    answer: '请在预约日期前一天取消，把名额留给其他游客。一个月内三次未到场，将暂停预约七天。',
  },
  {
    problem: '收不到短信验证码怎么办？',
    answer: '请检查手机信号和短信拦截设置，60秒后可以重新获取。仍收不到时，请拨打平台客服电话。',
  },
]

/**
 * `ago` is in days, and a reply comes the next morning: with 4 the suggestion is four days old and
 * the reply three. Without a reply an empty string is spread, which adds no fields.
 */
const sent = (ago: number, suggestionContent: string, replyContent = '', image: string[] = []): Suggestion => ({
  suggestionTime: moment(-ago, '16:20:00'),
  suggestionContent,
  image,
  ...(replyContent && { replyContent, replyUserName: '平台客服', replyTime: moment(1 - ago, '09:35:00') }),
})

/** By visitor, the newest first. */
const suggestions = state<Record<string, Suggestion[]>>('suggestions', () => ({
  1001: [
    sent(1, '云隐山索道下站的排队区没有遮阳，中午很晒，希望能加几把伞。', '', [
      picture('scenery/ropeway.jpg'),
      picture('scenery/ridges.jpg'),
    ]),
    sent(4, '导览地图里古城北门的位置偏了一些。', '感谢您的细心，位置已经更正，更新后即可看到。'),
    sent(9, '能不能在预约页面显示当天的天气？', '这个建议很好，已经转给产品同事。'),
    // The automatic reply has no name.
    {
      ...sent(15, '早上八点打开预约页面有点慢。', '已收到您的反馈，我们会尽快处理。'),
      replyUserName: '',
      replyTime: '',
    },
    ...['停车场出口', '观景台', '游客中心', '松泉老街', '梯田步道', '温泉更衣室', '码头候船厅', '东门检票口'].map(
      (place, index) => sent(20 + index * 6, `${place}的指示牌字太小，老人看不清。`, '已安排更换大字指示牌，谢谢。'),
    ),
  ],
  1003: Array.from({ length: 5 }, (_, index) => ({
    ...sent(0, `今天第${index + 1}位客人问我洗手间在哪里，建议在广场多放一块指示牌。`),
    suggestionTime: minutes(-index),
  })),
}))

const MAX_PER_DAY = 5
/**
 * Counts the entries whose time starts with today's date; a visitor without a list has none.
 * Visitor 1003 starts with five from the last few minutes and so is at the limit, unless midnight
 * has just passed.
 */
const hasWrittenEnough = (id: string) =>
  (suggestions.value[id] ?? []).filter(({ suggestionTime }) => suggestionTime.startsWith(day())).length >= MAX_PER_DAY
const ENOUGH = `每天最多提交${MAX_PER_DAY}条反馈，请明天再来`

export default [
  app.post<CommonProblem[]>('/common-problem/queryForList', () => problems),
  app.post<never>('/suggestion/isSuggestionForbidden', ({ guest }) => {
    const data = Boolean(guest && hasWrittenEnough(guest.id))
    // Returns a whole response so that a message can go along with `data`. The code stays '00000'
    // at the limit, too, since being forbidden is an answer here and not an error.
    return Response.json({ errorCode: '00000', message: data ? ENOUGH : '', data })
  }),
  app.post<null, { suggestionContent: string; image: string[] }>('/suggestion/create', ({ params, visitor }) => {
    const { suggestionContent, image } = params
    // Spaces alone count as empty, but the length includes them: 500 characters pass and 501
    // don't.
    if (!suggestionContent.trim() || suggestionContent.length > 500) refuse('请填写500字以内的意见描述')
    // Checked again because this request can arrive without the earlier question.
    if (hasWrittenEnough(visitor.id)) refuse(ENOUGH)
    const written = { suggestionTime: moment(), suggestionContent, image }
    suggestions.value[visitor.id] = [written, ...(suggestions.value[visitor.id] ?? [])]
    return null
  }),
  app.post<{ records: Suggestion[]; total: number }, PageQuery>('/suggestion/queryForPage', ({ params, visitor }) =>
    page(suggestions.value[visitor.id] ?? [], params),
  ),
]
