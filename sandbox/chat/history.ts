import type { BotMessage, StoredRecord, UserMessage } from '@/pages/ai-customer/records'
import { state, type Visitor } from '../server'
import { toText } from '../server/addresses'
import { moment } from '../world'
import { replyTo, type Reply } from './answers'

/** The conversations, the oldest message first. The first visitor's is long. */

let last = 0
const newId = () => `${Date.now()}${`${last++ % 1000}`.padStart(3, '0')}`

export function question(userMessage: UserMessage, sessionTime = moment()): StoredRecord {
  return { id: newId(), contentType: userMessage.type, sessionTime, sessionData: userMessage }
}

export function answer({ answer, streamed, suggestions }: Reply, sessionTime = moment()): StoredRecord {
  const [whole] = (streamed ?? '').split('✂')
  const message: BotMessage =
    typeof answer === 'string' ? { text: answer } : { custom: toText(answer ?? { type: 'markdown', data: whole }) }
  const probe = suggestions && [{ custom: toText({ data: { relevancyProbe: suggestions } }) }]
  return {
    id: newId(),
    contentType: 0,
    likeStatus: 0,
    sessionTime,
    sessionData: [message],
    ...(probe && { sessionContent: toText(probe) }),
  }
}

const topics = ['你好', '有什么特产', '景区几点关门', '客服电话是多少', '停车场在哪里']

const conversations = state<Record<string, StoredRecord[]>>('conversations', () => ({
  1001: [
    ...Array.from({ length: 60 }, (_, index) => {
      const content = `${topics[index % topics.length]}？`
      const days = Math.floor(index / 6) - 11
      const userMessage: UserMessage = { type: 1, content }
      const time = (second: string) => moment(days, `${10 + (index % 6)}:12:${second}`)
      return [question(userMessage, time('05')), answer(replyTo(userMessage), time('07'))]
    }).flat(),
    // An entry of an older release.
    { id: '1', contentType: 0, sessionTime: moment(-1), sessionData: [{ custom: '{"type":' }] },
  ],
}))

export const conversationOf = ({ id }: Visitor) => (conversations.value[id] ??= [])
