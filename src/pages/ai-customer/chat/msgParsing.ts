import { listOf, textOf } from '@/utils/requests/oddAnswers'
import { ANSWER } from '../records'
import type {
  Answer,
  AnswerMessage,
  BotMessage,
  CustomPayload,
  Recommended,
  RecommendedCategory,
  RecommendedKind,
  StoredRecord,
  SuggestedQuestion,
  VisitorMessage,
  WeatherDay,
} from '../records'

/** The kinds of recommendations. Their indexes are the service's numbers for them. */
const categories: [name: string, type: RecommendedKind][] = [
  ['景区', 'scenic'],
  ['酒店', 'hotelList'],
  ['美食', 'deliciousFood'],
  ['餐饮', 'foodmap'],
  ['商品', 'productList'],
  ['活动', 'activity'],
  ['文化', 'culture'],
  ['攻略', 'strategy'],
]

/** Parses an optional part of a reply from JSON. `undefined` if it is missing or malformed. */
function readJson<T>(text: string | undefined): T | undefined {
  try {
    return text ? (JSON.parse(text) as T) : undefined
  } catch {
    return undefined
  }
}

type Faq = NonNullable<Extract<CustomPayload, { type: 'faq' }>['data']>

function sortByCategory(resources: NonNullable<Faq['recommendContentMap']>): RecommendedCategory[] {
  const all = Object.values(resources).flatMap(listOf)
  return categories
    .map(([name, type], number) => ({
      name,
      type,
      list: all.flatMap(({ resourceType, resourceInfo }) => {
        const item = Number(resourceType) === number && readJson<Recommended[RecommendedKind]>(resourceInfo)
        return item || []
      }),
    }))
    .filter(({ list }) => list.length)
}

/** Describes the weather of a day. Unknown values are left out. */
function describeDay(day: WeatherDay): string {
  const wind = (direction: unknown, scale: unknown) => textOf(direction) + (textOf(scale) && `${textOf(scale)}级`)
  const [min, max] = [textOf(day.tempMin), textOf(day.tempMax)]
  const join = (...facts: string[]) => facts.filter(Boolean).join('，')
  const byDay = join(textOf(day.textDay), min && max && `${min}度-${max}度`, wind(day.windDirDay, day.windScaleDay))
  const byNight = join(textOf(day.textNight), wind(day.windDirNight, day.windScaleNight))
  return `<p>${textOf(day.fxDate)}日：白天${byDay}${byNight && `；夜间${byNight}`}。</p>`
}

function readPayload(payload: CustomPayload): Answer {
  switch (payload.type) {
    case 'faq': {
      if (!payload.data) return {}
      const { stAnswer, recommendContentMap: resources } = payload.data
      return { parseData: stAnswer, ...(resources && { recommendContentMap: sortByCategory(resources) }) }
    }
    case 'scenic':
    case 'hotelList':
    case 'deliciousFood':
    case 'foodmap':
    case 'productList':
    case 'activity':
    case 'culture':
    case 'strategy': {
      const { type, tip: text } = payload
      const data = listOf<Recommended[RecommendedKind]>(payload.data)
      return data.length ? { text, commendData: { type, data } as Answer['commendData'] } : { text }
    }
    case 'orderSelect':
      return payload.data
        ? { text: payload.tip, application: { type: 'orderSelect', data: payload.data } }
        : { text: payload.tip }
    case 'weather':
      return {
        parseData: listOf(payload.data?.daily)
          .filter(({ fxDate, textDay }) => textOf(fxDate) && textOf(textDay))
          .map(describeDay)
          .join(''),
      }
    case 'complaint':
      return { text: payload.tip, application: { type: 'complaint' } }
    case 'phone':
      return { text: payload.tip, application: { type: 'phone', data: listOf(payload.data) } }
    case 'guess_ask':
      return { parseData: payload.data.answer }
    case 'intentApp':
      return { text: payload.tip, application: { type: 'app', data: payload.data } }
    case 'similar_question':
      return { text: payload.tip, similarQuestion: { moreTip: payload.moreTip, data: listOf(payload.data) } }
    case 'actionError':
      return { text: payload.tip }
    case 'markdown':
      return { markdown: textOf(payload.data) }
    default:
      return {}
  }
}

/** An HTML tag. Its quoted values may contain any character. */
const MARKUP = /<(?:"[^"]*"|'[^']*'|[^'">])*>/

/** Reads the first message of a reply. Throws if its `custom` is malformed. */
export function readAnswer([message = {}]: readonly BotMessage[]): Answer {
  const { custom, ...rest } = message
  const payload = custom ? (JSON.parse(custom) as CustomPayload) : undefined
  const answer: Answer = { ...rest, ...(payload && { type: payload.type, ...readPayload(payload) }) }
  if (!answer.text || !MARKUP.test(answer.text)) return answer
  const { text: parseData, ...others } = answer
  return { ...others, parseData }
}

/** Reads the follow-up questions of a reply. */
function readSuggestions(sessionContent: string | undefined): SuggestedQuestion[] {
  const [message] = listOf(readJson<BotMessage[]>(sessionContent))
  const payload = readJson<{ data?: { relevancyProbe?: SuggestedQuestion[] } }>(message?.custom)
  return listOf(payload?.data?.relevancyProbe).map(
    (question) => ({ ...question, type: Number(question.type) }) as SuggestedQuestion,
  )
}

const isAnswer = (record: StoredRecord): record is Extract<StoredRecord, { contentType: typeof ANSWER }> =>
  Number(record.contentType) === ANSWER

/** Converts a record of the service for the chat. Throws if it is malformed. */
export function msgParsing(record: StoredRecord): AnswerMessage | VisitorMessage {
  if (!isAnswer(record)) return record
  const { sessionContent, sessionData, ...rest } = record
  return {
    ...rest,
    contentType: ANSWER,
    // A single message may come without a list around it.
    sessionData: readAnswer(listOf(Array.isArray(sessionData) ? sessionData : [sessionData])),
    relevancyProbe: readSuggestions(sessionContent),
  }
}
