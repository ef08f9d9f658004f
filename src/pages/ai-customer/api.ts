import type { Point } from '@/kit/location'
import { settings } from '@/settings'
import { useStore } from '@/store'
import { $http } from '@/utils/requests/http'
import type { Page } from '@/utils/requests/http'
import { streamText } from '@/utils/requests/httpStream'
import { listOf } from '@/utils/requests/oddAnswers'
import type { ChatOrderSummary, StoredRecord, StreamNotice, UserMessage } from './records'

const path = (name: string) => `${settings.TQV_API}${name}`

/* ---------- the conversation ---------- */

/** Sends a message to the service. Resolves with the envelope, as a refusal may contain a text for the chat. */
export const postMessage = (userMessage: UserMessage, { longitude, latitude }: Partial<Point> = {}) =>
  $http.post<StoredRecord | StreamNotice>(path('/rasa-webhook/conversation'), {
    userLongitude: longitude,
    userLatitude: latitude,
    userMessage,
  })

export interface StreamQuestion {
  question: string | ChatOrderSummary
  /** From the notice that the reply will be streamed. */
  preId: string
}

/** Yields the text of a streamed reply as it arrives. */
export const streamAnswer = (question: StreamQuestion) =>
  streamText(
    `${settings.EVENT_STREAM}/ragFlow/converseStream`,
    { ...question, userId: useStore().userInfo.id },
    { scenarios: '2' },
  )

export const HISTORY_PAGE = 50

/** Page 1 has the newest messages; each page begins with its oldest. */
export const fetchHistory = (pageNo: number) =>
  $http.load<Page<StoredRecord>>(path('/rasa/session-user/queryAppUserRecords'), { pageSize: HISTORY_PAGE, pageNo })

export const fetchRecord = (id: string) =>
  $http.load<StoredRecord>(path('/rasa/session-user/queryAppRecordDetail'), { id })

/** 1 useful, 2 useless. */
export type Vote = 1 | 2
export const sendVote = (id: string, status: Vote) => $http.ask(path('/rasa-webhook/vote'), { id, status })

/* ---------- the robot and its suggestions ---------- */

export interface ServiceInfo {
  /** The robot's picture. */
  avatar?: string | null
  /** HTML. */
  greeting?: string | null
  /** After how many minutes the visitor is greeted again. Never if missing or 0. */
  initializeMessage?: number | null
}

export const fetchServiceInfo = async (): Promise<ServiceInfo | undefined> =>
  listOf(await $http.ask<ServiceInfo[]>(path('/rasa/config/queryForList')))[0]

/** A suggestion: a question, or a link to content. */
interface Offer {
  id: string
  /** 3: a link. */
  answerType?: number | string
  srcType?: string | null
  srcId?: string | null
}
export interface QuickJump extends Offer {
  name: string
}
export interface GuessedQuestion extends Offer {
  questionName: string
}
export interface GuessedAction {
  id: string
  applicationIcon?: string | null
  applicationName: string
  /** "02": the customer service on the messaging platform, with its URL and code. */
  dataType?: string
  wxCustomerUrl?: string | null
  wxCode?: string | null
  srcType?: string | null
  srcId?: string | null
}

const fetchOffers = async <T>(name: string, query: object): Promise<T[]> =>
  listOf(await $http.ask<Page<T>>(path(`/rasa/${name}/queryForPage`), { ...query, status: 1 }))

export const fetchQuickJumps = () => fetchOffers<QuickJump>('quickJump', { pageSize: 5 })
/** `orderType` 0 gives the first questions, 1 others. */
export const fetchGuessedQuestions = (orderType: 0 | 1) =>
  fetchOffers<GuessedQuestion>('guessAsk', { pageSize: 5, orderType })
export const fetchGuessedActions = () => fetchOffers<GuessedAction>('guessWantDo', { pageSize: 4 })

/* ---------- orders that visitors can ask about ---------- */

interface ShopOrder {
  orderId: string
  orderProductAttribute?: { productCoverUrl?: string } | null
  businessTypeId?: string | number
  payStatusName?: string | null
  productName?: string | null
  currentPrice?: number
  paidPrice?: number
}

/** An order in the list of stays at the operator's hotels. */
export interface HotelOrder {
  orderId: string
  orderType?: string | number
  orderStatusName?: string | null
  hotelName?: string
  useStartTime?: string | null
  paidAmount?: number
  paidPrice?: number
}

const fromShop = (order: ShopOrder): ChatOrderSummary => ({
  orderType: 0,
  orderId: order.orderId,
  productCoverUrl: order.orderProductAttribute?.productCoverUrl,
  businessTypeId: order.businessTypeId,
  payStatusName: order.payStatusName,
  productName: order.productName,
  currentPrice: order.currentPrice,
  paidPrice: order.paidPrice,
})

const fromHotel = (order: HotelOrder): ChatOrderSummary => ({
  orderType: 1,
  orderId: order.orderId,
  hotelOrderType: order.orderType,
  orderStatusName: order.orderStatusName,
  hotelName: order.hotelName,
  useStartTime: order.useStartTime,
  paidAmount: order.paidAmount,
  paidPrice: order.paidPrice,
})

const fetchSummaries = async <T>(address: string, query: object, summary: (order: T) => ChatOrderSummary) => {
  const page = await $http.load<Page<T>>(path(address), { orderBy: 'order_time desc', ...query })
  return { records: listOf(page).map(summary), total: page.total }
}

/** The visitor's orders, the newest first: of the shop (0) or of the hotels (1). */
export const fetchOrders = (orderType: 0 | 1, { pageNo, pageSize }: { pageNo: number; pageSize: number }) =>
  orderType === 0
    ? fetchSummaries('/order/query/queryOrderListForClient', { pageNo, pageSize }, fromShop)
    : fetchSummaries('/hotel/app-order/queryAppOrderList', { pageNo, pageSize }, fromHotel)
