import { createPinia, setActivePinia } from 'pinia'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { eventStream, features, refuse, stream } from '../../../../sandbox/server'
import { answerFetch, askSandbox } from '../../../../sandbox/server/testing'
import { getPosition } from '@/kit/location'
import { relaunch } from '@/kit/nav'
import { setStorage } from '@/kit/storage'
import { startPages } from '@/kit/testing'
import type { AnswerMessage, BotMessage, ChatMessage, StoredRecord } from '../records'
import { sendMsg, SESSION_START } from './chat-utils'
import { noteClosed, useChat } from '../useChat'
import { msgParsing } from './msgParsing'
import { createRecordReader } from './streamRecords'

vi.mock('@/kit/location', async (original) => ({ ...(await original<object>()), getPosition: vi.fn() }))

beforeAll(() => startPages())
beforeEach(async () => {
  localStorage.clear()
  vi.mocked(getPosition).mockReset().mockRejectedValue(new Error('The phone has no position'))
  setStorage('getLocation_permission', 'authorized')
  setActivePinia(createPinia())
  await relaunch('/pages/home/main')
})

const FAILED = '请求失败，请稍后再试'
const record = (data: unknown) => `data:${JSON.stringify({ data })}`
const grown = (answer: unknown) => record({ answer, recordId: '77' })
/** The texts that the visitor reads, message by message. */
const readAll = (list: (ChatMessage | undefined)[]) =>
  list.flatMap((message) => {
    if (!message || message.contentType === 999) return []
    if (message.contentType !== 0) return [message.sessionData.content]
    const { text, parseData, markdown } = message.sessionData
    return [text ?? parseData ?? markdown]
  })

/** Asks a question whose reply is streamed in these pieces, and returns the texts that the visitor reads. */
async function ask(pieces: Iterable<unknown>) {
  answerFetch(
    features.post<object>('/rasa-webhook/conversation', () => ({ contentType: -1, preId: 'p' })),
    eventStream.post('/ragFlow/converseStream', () => stream(pieces, 0)),
  )
  const list: ChatMessage[] = []
  const answer = await sendMsg('问', 1, list)
  return readAll([...list, answer])
}

const bytes = new TextEncoder().encode(`${grown('晴')}\n\n${grown('晴天，带伞')}\n\n${record(true)}\n\n`)

it.each<[string, unknown[], (string | undefined)[]]>([
  ['byte by byte, which splits characters', Array.from(bytes, (byte) => Uint8Array.of(byte)), ['问', '晴天，带伞']],
  ['together with its end', [`${grown('晴天')}${record(true)}`], ['问', '晴天']],
  [
    'with text that looks like a record',
    [grown('data:{"data":true} 和 "}'), record(true)],
    ['问', 'data:{"data":true} 和 "}'],
  ],
  ['without an end record', [grown('晴天')], ['问', '晴天']],
  ['after a broken record', ['data:{"data":{"answer":"晴\n\n', grown('晴天'), record(true)], ['问', '晴天']],
  ['as a payload', [grown([{ custom: '{"type":"actionError","tip":"无法办理"}' }]), record(true)], ['问', '无法办理']],
  ['with a record without data at its end', [grown('晴天，'), record(null)], ['问', '晴天，', FAILED]],
  ['as a single record without data', [record(null)], ['问', FAILED]],
  ['as an end record alone', [record(true)], ['问']],
  ['without any record', [], ['问', FAILED]],
])('shows a reply that arrives %s', async (_, pieces, shown) => {
  expect(await ask(pieces)).toEqual(shown)
})

it('keeps what has arrived if the stream breaks off', async () => {
  function* broken() {
    yield grown('山上信号')
    throw new Error('gone')
  }
  expect(await ask(broken())).toEqual(['问', '山上信号', FAILED])
})

it('gives a reply the id of its record, so that the visitor can rate it', async () => {
  answerFetch(
    features.post<object>('/rasa-webhook/conversation', () => ({ contentType: -1, preId: 'p' })),
    eventStream.post('/ragFlow/converseStream', () => stream([grown('晴'), grown('晴天'), record(true)], 0)),
  )
  const list: ChatMessage[] = []
  await sendMsg({ name: '天气', id: '9' }, 2, list)
  expect(list).toMatchObject([{ contentType: 2 }, { id: '77', likeStatus: 0, isLocal: false }])
})

it('removes a refused message and no other', async () => {
  let answerFirst = () => {}
  answerFetch(
    features.post<object, { userMessage: { content: string } }>('/rasa-webhook/conversation', async ({ params }) => {
      if (params.userMessage.content === '二') return refuse('含有敏感信息', '00005')
      await new Promise<void>((resolve) => (answerFirst = resolve))
      return { id: '1', contentType: 0, sessionData: [{ text: '好' }] }
    }),
  )
  const list: ChatMessage[] = []
  const first = sendMsg('一', 1, list)
  const second = sendMsg('二', 1, list)
  list.push({ id: 'later', contentType: 999 })
  expect(await second).toBeUndefined()
  expect(list).toMatchObject([{ sessionData: { content: '一' } }, { id: 'later' }])
  await vi.waitFor(() => answerFirst())
  expect(readAll([await first])).toEqual(['好'])
})

it('never shows the message that starts the session', async () => {
  answerFetch(features.post('/rasa-webhook/conversation', () => null))
  const list: ChatMessage[] = []
  await sendMsg(SESSION_START, 1, list)
  expect(list).toEqual([])
})

it('sends messages while the phone is being located, and doesn’t locate it again after a failure', async () => {
  const sent = answerFetch(features.post('/rasa-webhook/conversation', () => null))
  let fail = () => {}
  vi.mocked(getPosition).mockReturnValue(new Promise((_, reject) => (fail = () => reject(new Error('No signal')))))
  const chat = useChat()
  await chat.send('一')
  fail()
  await chat.send('二')
  await chat.send('三')
  expect(await Promise.all(sent.map((request) => request.json()))).toEqual(
    ['一', '二', '三'].map((content) => ({ userMessage: { type: 1, content } })),
  )
  expect(getPosition).toHaveBeenCalledTimes(1)
})

it('greets a visitor without messages, even right after a chat was closed on this phone', async () => {
  const stored = [{ id: '1', contentType: 0, sessionData: { text: '好' } }]
  const open = async (records: object[]) => {
    answerFetch(
      features.post('/rasa-webhook/conversation', () => null),
      features.post<object[]>('/rasa/config/queryForList', () => [{ greeting: '您好', initializeMessage: 30 }]),
      features.post<object>('/rasa/session-user/queryAppUserRecords', () => ({ records, total: records.length })),
    )
    const chat = useChat()
    await chat.begin()
    return readAll([...chat.list])
  }
  noteClosed()
  expect(await open(stored)).toEqual(['好'])
  expect(await open([])).toEqual(['您好'])
})

it('greets a new visitor once the greeting arrives, even if it was lost at first', async () => {
  answerFetch(
    features.post('/rasa-webhook/conversation', () => null),
    features.post<object[]>('/rasa/config/queryForList', () => [{ greeting: '您好', initializeMessage: 30 }]),
    features.post<object>('/rasa/session-user/queryAppUserRecords', () => ({ records: [], total: 0 })),
  )
  await askSandbox('fault', { path: '/rasa/config/queryForList', kind: 'failed' })
  vi.useFakeTimers()
  const chat = useChat()
  void chat.begin()
  await vi.advanceTimersByTimeAsync(5000)
  vi.useRealTimers()
  expect(readAll([...chat.list])).toEqual(['您好'])
})

it('reads records with or without a line break between them', () => {
  const read = createRecordReader<{ data: number }>()
  expect(read('data:{"data":1}data: {"da').concat(read('ta":2}\n\n: note\n\ndata:[DONE]\n\ndata:{"data":3}'))).toEqual(
    [1, 2, 3].map((data) => ({ data })),
  )
})

const parse = (message: BotMessage, sessionContent?: string) =>
  msgParsing({ id: '1', contentType: 0, sessionData: [message], sessionContent } as StoredRecord) as AnswerMessage
const payload = (custom: object) => parse({ custom: JSON.stringify(custom) }).sessionData
const day = {
  fxDate: '2024-05-01',
  textDay: '晴',
  textNight: '多云',
  tempMin: 12,
  tempMax: 25,
  windDirDay: '东南风',
  windScaleDay: '1-3',
  windDirNight: '东风',
  windScaleNight: '1-3',
}

it.each<[object, object]>([
  [
    { type: 'weather', data: { daily: [day] } },
    { parseData: '<p>2024-05-01日：白天晴，12度-25度，东南风1-3级；夜间多云，东风1-3级。</p>' },
  ],
  [
    {
      type: 'weather',
      data: { daily: [{ fxDate: '2024-05-01', textDay: '晴', tempMin: {}, windDirNight: '东风' }, {}] },
    },
    { parseData: '<p>2024-05-01日：白天晴；夜间东风。</p>' },
  ],
  [{ type: 'hotelList', tip: '酒店', data: [] }, { text: '酒店' }],
  [{ type: 'scenic', tip: '景区', data: [{ id: 1 }, null] }, { commendData: { type: 'scenic', data: [{ id: 1 }] } }],
  [
    { type: 'similar_question', tip: '是不是', moreTip: '还有', data: [] },
    { similarQuestion: { moreTip: '还有', data: [] } },
  ],
  [{ type: 'actionError', tip: '<b>不行</b>' }, { parseData: '<b>不行</b>' }],
  [{ type: 'markdown', data: '**好**' }, { markdown: '**好**' }],
])('reads the payload %j', (custom, shown) => {
  expect(payload(custom)).toMatchObject(shown)
})

it.each([
  [
    { contentType: '0', sessionData: [{ text: '好' }] },
    { contentType: 0, sessionData: { text: '好' } },
  ],
  [
    { contentType: 0, sessionData: { text: '好' } },
    { contentType: 0, sessionData: { text: '好' } },
  ],
  // Without an order, there are no actions.
  [
    { contentType: 0, sessionData: [{ custom: '{"type":"orderSelect","tip":"好","data":null}' }] },
    { sessionData: { type: 'orderSelect', text: '好' } },
  ],
])('reads the malformed record %j', (record, shown) => {
  const { id, relevancyProbe, ...read } = msgParsing({ id: '1', ...record } as unknown as StoredRecord) as AnswerMessage
  expect([id, relevancyProbe]).toEqual(['1', []])
  expect(read).toEqual({ contentType: 0, ...shown })
})

it('sorts the recommendations of a reply by kind, and leaves out unreadable ones', () => {
  const resource = (resourceType: number, resourceInfo = `{"id":"${resourceType}"}`) => ({ resourceType, resourceInfo })
  const recommendContentMap = { b: [resource(1), resource(9)], a: [resource(0), resource(2, '{'), null] }
  expect(payload({ type: 'faq', data: { stAnswer: '好', recommendContentMap } }).recommendContentMap).toEqual([
    { name: '景区', type: 'scenic', list: [{ id: '0' }] },
    { name: '酒店', type: 'hotelList', list: [{ id: '1' }] },
  ])
})

it('offers follow-up questions, if there are any', () => {
  const relevancyProbe = [{ type: 1, customQuestion: '明天呢' }]
  const content = JSON.stringify([{ custom: JSON.stringify({ data: { relevancyProbe } }) }])
  expect(parse({ text: '晴' }, content).relevancyProbe).toEqual(relevancyProbe)
  expect(parse({ text: '晴' }, '[{}]').relevancyProbe).toEqual([])
})
