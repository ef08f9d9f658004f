import type {
  GuessedAction,
  GuessedQuestion,
  QuickJump,
  ServiceInfo,
  StreamQuestion,
  Vote,
} from '@/pages/ai-customer/api'
import type { StoredRecord, StreamNotice, UserMessage } from '@/pages/ai-customer/records'
import { replyTo } from './chat/answers'
import { answer, conversationOf, question } from './chat/history'
import { eventStream, features, page, picture, refuse, state, stream, type PageQuery, type Visitor } from './server'
import { toText } from './server/addresses'

/** The AI customer service. `chat/answers.ts` has its replies, by the words in a question. */

const info: ServiceInfo = {
  avatar: picture('public/robot.png'),
  greeting: '<p>您好，我是智能客服<b>小霁</b>。门票、住宿、路线、天气，都可以问我。</p>',
  initializeMessage: 30,
}

const jumps: QuickJump[] = [
  { id: '801', name: '退票规则' },
  { id: '802', name: '推荐酒店' },
  { id: '803', name: '云隐山', answerType: 3, srcType: 'scenic', srcId: '1001' },
  { id: '804', name: '人工电话' },
  { id: '805', name: '我要投诉' },
]

const questions: GuessedQuestion[][] = [
  ['古城一日游怎么安排', '门票可以退吗', '有什么好吃的小吃', '附近有哪些酒店', '近期有什么活动'],
  ['明天天气怎么样', '停车场在哪里', '有什么特产', '怎么预约景区', '别人的攻略'],
].map((names, batch) => names.map((questionName, index) => ({ id: `${811 + 10 * batch + index}`, questionName })))

const actions: GuessedAction[] = [
  ['看景区', 'mountain-green', 'scenic', '1001'],
  ['看活动', 'flag-red', 'activity', '6611'],
  ['尝美食', 'bowl-orange', 'delicious_food', '7501'],
].map(([applicationName = '', icon, srcType, srcId], index) => ({
  id: `${841 + index}`,
  applicationName,
  srcType,
  srcId,
  applicationIcon: picture(`icon/${icon}.png`),
}))
actions.push({
  id: '849',
  applicationName: '微信客服',
  applicationIcon: picture('icon/chat-green.png'),
  dataType: '02',
  wxCustomerUrl: 'https://work.example.com/kfid?a=1&b=2',
  wxCode: 'ww01',
})

/** Questions whose replies are about to be streamed, by their `preId`. */
const waiting = state<Record<string, UserMessage>>('chatStreams', () => ({}))

/**
 * Streams a reply. Each record has the whole text so far. The pieces are cut in the middle of records and characters,
 * as networks do.
 */
async function* pour(recordId: string, text: string) {
  const encoder = new TextEncoder()
  const [whole = '', lost] = text.split('✂')
  const letters = Array.from(whole)
  let bytes: number[] = []
  for (let end = 4; end < letters.length + 4; end += 4) {
    const record = `data:${toText({ data: { answer: letters.slice(0, end).join(''), recordId } })}\n\n`
    bytes.push(...encoder.encode(record))
    const cut = bytes.length - 7 - (end % 40)
    yield Uint8Array.from(bytes.slice(0, cut))
    bytes = bytes.slice(cut)
  }
  yield Uint8Array.from(bytes)
  yield `data:${toText({ data: lost === undefined || null })}\n\n`
}

const findRecord = (visitor: Visitor, wanted: string) =>
  conversationOf(visitor).find(({ id }) => id === wanted) ?? refuse('记录不存在')

export default [
  features.post<ServiceInfo[]>('/rasa/config/queryForList', () => [info]),
  features.post<{ records: QuickJump[]; total: number }, PageQuery>('/rasa/quickJump/queryForPage', ({ params }) =>
    page(jumps, params),
  ),
  features.post<{ records: GuessedQuestion[]; total: number }, PageQuery & { orderType: 0 | 1 }>(
    '/rasa/guessAsk/queryForPage',
    ({ params }) => page(questions[params.orderType] ?? [], params),
  ),
  features.post<{ records: GuessedAction[]; total: number }, PageQuery>(
    '/rasa/guessWantDo/queryForPage',
    ({ params }) => page(actions, params),
  ),

  features.post<{ records: StoredRecord[]; total: number }, PageQuery>(
    '/rasa/session-user/queryAppUserRecords',
    ({ params, visitor }) => {
      const found = page([...conversationOf(visitor)].reverse(), params)
      return { ...found, records: found.records.reverse() }
    },
  ),
  features.post<StoredRecord, { id: string }>('/rasa/session-user/queryAppRecordDetail', ({ params, visitor }) =>
    findRecord(visitor, params.id),
  ),
  features.post<null, { id: string; status: Vote }>('/rasa-webhook/vote', ({ params, visitor }) => {
    const record = findRecord(visitor, params.id)
    if (record.likeStatus) refuse('您已经评价过了')
    record.likeStatus = params.status
    return null
  }),

  features.post<StoredRecord | StreamNotice | null, { userMessage: UserMessage }>(
    '/rasa-webhook/conversation',
    ({ params: { userMessage }, visitor }) => {
      if (userMessage.content === '/session_start') return null
      const reply = replyTo(userMessage)
      conversationOf(visitor).push(question(userMessage))
      if (reply.streamed) {
        const preId = `P${Date.now()}${Object.keys(waiting.value).length}`
        waiting.value[preId] = userMessage
        return { contentType: -1, preId }
      }
      const record = answer(reply)
      conversationOf(visitor).push(record)
      return record
    },
  ),
  eventStream.post<null, StreamQuestion>('/ragFlow/converseStream', ({ params, visitor }) => {
    const reply = replyTo(waiting.value[params.preId] ?? refuse('会话已失效'))
    delete waiting.value[params.preId]
    const record = answer(reply)
    conversationOf(visitor).push(record)
    return stream(pour(record.id, reply.streamed!))
  }),
]
