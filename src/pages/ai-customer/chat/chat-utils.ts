import type { Point } from '@/kit/location'
import { destinationMoment } from '@/utils/dates'
import { $uuid } from '@/utils/globalMethods/values'
import { SUCCESS } from '@/utils/requests/http'
import type { Envelope } from '@/utils/requests/http'
import { postMessage, streamAnswer } from '../api'
import type { StreamQuestion } from '../api'
import { ANSWER, messageKinds } from '../records'
import type {
  AnswerMessage,
  BotMessage,
  ChatMessage,
  ChatOrderSummary,
  Choice,
  MessageKind,
  StoredRecord,
  StreamNotice,
  UserMessage,
  VisitorMessage,
} from '../records'
import { readAnswer, msgParsing } from './msgParsing'
import { createRecordReader } from './streamRecords'

/** The id of a message that was made on the phone. */
export const uuid = (): string => `u${$uuid(31)}`

/** Tells the service that the visitor has opened the chat. This message is never shown. */
export const SESSION_START = '/session_start'

export type Payload = string | Choice | ChatOrderSummary

function toUserMessage(payload: Payload, type: MessageKind): UserMessage {
  if (typeof payload === 'string') return { type, content: payload }
  if ('name' in payload) return { type, content: payload.name, dataId: payload.id }
  return { type, content: '订单查询', dataId: payload.orderId, data: payload }
}

/** Creates a reply on the phone. The service has no record of it. */
export const localAnswer = (sessionData: AnswerMessage['sessionData'], likeStatus: 2 | 3): AnswerMessage => ({
  id: uuid(),
  contentType: ANSWER,
  likeStatus,
  isLocal: true,
  sessionTime: destinationMoment(),
  sessionData,
})
const failure = (text?: string) => localAnswer({ text: text || '请求失败，请稍后再试' }, 2)

/**
 * Sends a message, with the visitor's position once `place` has resolved, and shows it in the list. Resolves with the
 * reply to add, or with `undefined` if there is none: a streamed reply is already in the list. Never rejects.
 */
export async function sendMsg(
  payload: Payload,
  kind: MessageKind = messageKinds.TEXT,
  list: ChatMessage[] = [],
  place?: Promise<Partial<Point> | undefined>,
): Promise<ChatMessage | undefined> {
  const userMessage = toUserMessage(payload, kind)
  const sessionTime = destinationMoment()
  const echo: VisitorMessage = { id: uuid(), contentType: kind, sessionTime, sessionData: userMessage }
  if (payload !== SESSION_START) list.push(echo)
  try {
    const { errorCode, message, data } = await postMessage(userMessage, await place)
    if (errorCode !== SUCCESS || !data) return failure(message)
    if (!isNotice(data)) return msgParsing(data)
    await getConverseStream({ question: userMessage.data ?? userMessage.content, preId: data.preId }, list)
  } catch (error) {
    if ((error as Partial<Envelope<unknown>> | undefined)?.errorCode !== REFUSED) return failure()
    // The service has refused the message: remove it. The visitor has already been told the reason.
    const at = list.findIndex(({ id }) => id === echo.id)
    if (at >= 0) list.splice(at, 1)
  }
}

const isNotice = (data: StoredRecord | StreamNotice): data is StreamNotice => Number(data.contentType) === -1

/** The code with which the service refuses a message. */
const REFUSED = '00005'

interface StreamRecord {
  /** `true` at the end, otherwise the reply so far. */
  data?: true | { answer?: string | BotMessage[]; recordId?: string } | null
}

/** Shows a streamed reply in the list while it grows. Rejects if the stream breaks off: what has arrived stays. */
export async function getConverseStream(question: StreamQuestion, list: ChatMessage[]): Promise<void> {
  const readRecords = createRecordReader<StreamRecord>()
  let message: AnswerMessage | undefined
  let hasBegun = false

  function show(answer: string | BotMessage[] = '', recordId?: string) {
    const at = message ? list.findIndex(({ id }) => id === message!.id) : -1
    const sessionData = Array.isArray(answer) ? readAnswer(answer) : { ...message?.sessionData, markdown: answer }
    message = message
      ? { ...message, sessionData }
      : {
          id: recordId ?? uuid(),
          contentType: ANSWER,
          likeStatus: 0,
          isLocal: !recordId,
          sessionTime: destinationMoment(),
          sessionData,
        }
    if (at >= 0) list[at] = message
    else list.push(message)
  }

  for await (const text of streamAnswer(question)) {
    const records = readRecords(text)
    const last = records[records.length - 1]
    if (!last) continue
    hasBegun = true
    // Each record has the whole reply so far, so the newest is enough. It may arrive together with the end.
    const newest = records.map(({ data }) => data).filter((data) => typeof data === 'object' && data !== null)
    const grown = newest[newest.length - 1]
    if (grown) show(grown.answer, grown.recordId)
    if (last.data === true) return
    if (!last.data) throw new Error('The reply has a record without data')
  }
  if (!hasBegun) throw new Error('There was no reply')
}
