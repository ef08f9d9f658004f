import type {
  ChatHotel,
  RecommendedActivity,
  RecommendedCulture,
  RecommendedProduct,
  RecommendedRestaurant,
  RecommendedScenic,
} from '@/components/cards/records'
import type { Strategy } from '@/components/cards/strategies'

/** The chat's records, as the service sends them and as the chat shows them. */

/* ---------- messages of the visitor ---------- */

/** An order that the visitor asks about. Money in fen. */
export type ChatOrderSummary =
  | {
      /** Of the operator's shop. */
      orderType: 0
      orderId: string
      productCoverUrl?: string
      businessTypeId?: string | number
      payStatusName?: string | null
      productName?: string | null
      currentPrice?: number
      paidPrice?: number
    }
  | {
      /** Of one of the operator's hotels. */
      orderType: 1
      orderId: string
      hotelOrderType?: string | number
      orderStatusName?: string | null
      hotelName?: string
      useStartTime?: string | null
      paidAmount?: number
      paidPrice?: number
    }

/** A message that the visitor has chosen instead of typing it. */
export interface Choice {
  name: string
  id: string
}

/** What the visitor has sent: a text, or something that they have tapped. */
export const messageKinds = { TEXT: 1, GUESSED_QUESTION: 2, ORDER: 3, QUICK_JUMP: 4, SIMILAR_QUESTION: 5 } as const
export type MessageKind = (typeof messageKinds)[keyof typeof messageKinds]

export interface UserMessage {
  type: MessageKind
  content: string
  /** The id of the `Choice` or the order. */
  dataId?: string
  data?: ChatOrderSummary
}

/* ---------- replies of the service ---------- */

/** The `contentType` of a reply. Messages of the visitor have their `MessageKind` there. */
export const ANSWER = 0

/** A topic of the local food. */
export interface FoodTopic {
  id: string
  name?: string
  indexImg?: string | null
  popularityNum?: number | null
  briefing?: string | null
}

/** The records of recommendations, by kind. */
export interface Recommended {
  scenic: RecommendedScenic
  hotelList: ChatHotel
  deliciousFood: FoodTopic
  foodmap: RecommendedRestaurant
  productList: RecommendedProduct
  activity: RecommendedActivity
  culture: RecommendedCulture
  strategy: Strategy
}
export type RecommendedKind = keyof Recommended

export type Recommendations = {
  [Kind in RecommendedKind]: { type: Kind; data: Recommended[Kind][] }
}[RecommendedKind]

export interface RecommendedCategory {
  name: string
  type: RecommendedKind
  list: Recommended[RecommendedKind][]
}

/** The order that a reply is about. Money in fen. */
export interface AnsweredOrder {
  orderId: string
  /** 0: of the operator's shop; all others are hotel orders. */
  orderType?: number | string
  productName?: string
  hotelName?: string
  hotelCode?: string
  paidPrice?: number
  paidAmount?: number
  businessTypeId?: string | number
}

/** An action that goes with a reply. */
export type Application =
  | { type: 'orderSelect'; data: AnsweredOrder }
  | { type: 'complaint' }
  | { type: 'phone'; data: string[] }
  | {
      type: 'app'
      data?: { applicationIcon?: string; applicationName?: string; srcType?: string; srcId?: string } | null
    }

export interface SimilarQuestions {
  moreTip?: string
  data: { content: string; dataId: string }[]
}

/** 1: a question in free text, 2: a question that the service knows. */
export type SuggestedQuestion =
  { type: 1; customQuestion: string } | { type: 2; knowledgeId: string; knowledgeQuestion: string }

export interface WeatherDay {
  fxDate: string
  textDay: string
  textNight: string
  tempMin: string | number
  tempMax: string | number
  windDirDay: string
  windScaleDay: string
  windDirNight: string
  windScaleNight: string
}

/** The `custom` of a `BotMessage`, parsed from JSON. */
export type CustomPayload =
  | {
      type: 'faq'
      data?: {
        /** HTML. */
        stAnswer?: string
        /** The keys have no meaning. `resourceInfo` is the JSON of a record. */
        recommendContentMap?: Record<string, { resourceType: number; resourceInfo: string }[]> | null
      } | null
    }
  | { [Kind in RecommendedKind]: { type: Kind; tip?: string; data?: Recommended[Kind][] | null } }[RecommendedKind]
  | { type: 'orderSelect'; tip?: string; data: AnsweredOrder }
  | { type: 'weather'; data: { daily: WeatherDay[] } }
  | { type: 'complaint' | 'actionError'; tip?: string }
  | { type: 'phone'; tip?: string; data: string[] }
  | { type: 'guess_ask'; data: { answer: string } }
  | { type: 'intentApp'; tip?: string; data?: Extract<Application, { type: 'app' }>['data'] }
  | { type: 'similar_question'; tip?: string; moreTip?: string; data: SimilarQuestions['data'] }
  | { type: 'markdown'; data: string }

/** A message of a reply. Only the first one is used. */
export interface BotMessage {
  text?: string
  /** The JSON of a `CustomPayload`. */
  custom?: string
}

/** 0 or missing: the reply hasn't been rated, 1: useful, 2: useless. */
export type LikeStatus = 0 | 1 | 2 | 3

/** A message in the service's history: the visitor's, or a reply. */
export type StoredRecord = { id: string; sessionTime?: string; likeStatus?: LikeStatus; sessionContent?: string } & (
  { contentType: typeof ANSWER; sessionData: BotMessage[] } | { contentType: MessageKind; sessionData: UserMessage }
)

/** Announces that the reply will be streamed. */
export interface StreamNotice {
  contentType: -1
  preId: string
}

/* ---------- messages in the chat ---------- */

export interface Answer {
  /** Appears letter by letter. */
  text?: string
  /** HTML. */
  parseData?: string
  markdown?: string
  commendData?: Recommendations
  recommendContentMap?: RecommendedCategory[]
  application?: Application
  similarQuestion?: SimilarQuestions
  type?: string
}

interface Shown {
  id: string
  sessionTime?: string
}

export interface AnswerMessage extends Shown {
  contentType: typeof ANSWER
  likeStatus?: LikeStatus
  sessionData: Answer
  relevancyProbe?: SuggestedQuestion[]
  /** Made on the phone: the service has no record of it. */
  isLocal?: boolean
}

export interface VisitorMessage extends Shown {
  contentType: MessageKind
  sessionData: UserMessage
}

/** The `contentType` of a `GuessCard`. */
export const GUESSES = 999

/** Marks where the suggestions (`Guess`) are shown. */
export interface GuessCard extends Shown {
  contentType: typeof GUESSES
}

export type ChatMessage = AnswerMessage | VisitorMessage | GuessCard
