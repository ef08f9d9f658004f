import { settings } from '@/settings'
import type { DictionaryEntry } from '@/utils/forms/dictionary'
import { $decrypt, $encrypt } from '@/utils/globalMethods/crypto'
import { $http } from '@/utils/requests/http'
import type { Page } from '@/utils/requests/http'
import { recoverIfLost } from '@/utils/requests/lostAnswers'
import { listOf, textOf } from '@/utils/requests/oddAnswers'
import { Refusal } from '@/utils/requests/tellFailure'
import { guideOrderStates, stateOf } from './records'
import type { DayPrice, GuideOrder, TourGuide } from './records'

const GUIDES = `${settings.TQV_API}/tour-guide`
export const ORDERS = `${settings.TQV_API}/guide/order`

/* ---------- guides ---------- */

export interface GuideQuery {
  pageNo: number
  pageSize: number
  starLevel?: string
  language?: string
  /** The id of a scenic area. */
  tourRoute?: string
}

export const fetchGuides = (query: GuideQuery) => $http.load<Page<TourGuide>>(`${GUIDES}/queryForAppPage`, { ...query })

export const fetchGuide = (id: string) => $http.load<TourGuide>(`${GUIDES}/queryForAppDetail`, { id })

/** The grades and languages of guides, as the operator has defined them. */
export interface GuideDictionary {
  tour_guide_grade?: DictionaryEntry[] | null
  tour_guide_language?: DictionaryEntry[] | null
}

export const fetchGuideDictionary = async (): Promise<GuideDictionary> =>
  (await $http.get<GuideDictionary>('/getDomainDataDict')).data ?? {}

/** Loads the scenic areas that guides can show. */
export const fetchGuidedAreas = async () =>
  listOf(await $http.ask<{ id: string; name: string }[]>('/scenic/queryForList', { status: 1 }))

export const fetchDayPrices = async (tourGuideId: string, beginDate: string, endDate: string): Promise<DayPrice[]> =>
  listOf(await $http.ask<DayPrice[]>(`${GUIDES}/date-price/queryForDailyPrices`, { tourGuideId, beginDate, endDate }))

/* ---------- orders ---------- */

export interface GuideBooking {
  purchaserName: string
  purchaserPhone: string
  /** "YYYY-MM-DD". */
  useTime: string
  /** The number of people. */
  quantity: number
  remark: string
}

export interface GuideOrderRequest extends GuideBooking {
  /** The guide's id. */
  productId: string
}

export interface PlacedGuideOrder {
  orderId: string
  payParentNo: string
}

/** If the response has no order number, it is unknown whether there is an order. */
export async function sendOrder(order: GuideOrderRequest): Promise<Partial<PlacedGuideOrder>> {
  const { productId, purchaserName, purchaserPhone, useTime, quantity, remark } = order
  const body = await $encrypt({ productId, purchaserName, purchaserPhone, useTime, quantity, remark })
  return $decrypt<PlacedGuideOrder>(await $http.ask<string>(`${ORDERS}/placeOrder`, body))
}

export interface GuideOrderQuery {
  pageNo: number
  pageSize: number
  /** All if empty. */
  statusArray: readonly string[]
}

/** Loads a page of orders. The back end encrypts its rows. */
export async function fetchOrderPage(address: string, query: GuideOrderQuery): Promise<Page<GuideOrder>> {
  const { record, total } = await $http.load<{ record?: string | null; total: number }>(address, { ...query })
  return { records: listOf(await $decrypt<GuideOrder[]>(record)), total }
}

export async function fetchOrderRecord(address: string, id: string): Promise<GuideOrder> {
  const order = await $decrypt<GuideOrder>(await $http.load<string>(address, { id }))
  if (!order.orderId) throw new Refusal('没有找到相关订单')
  return order as GuideOrder
}

export const fetchGuideOrders = (query: GuideOrderQuery) => fetchOrderPage(`${ORDERS}/queryForPage`, query)

export const fetchGuideOrder = (orderId: string) => fetchOrderRecord(`${ORDERS}/queryForDetail`, orderId)

/** If the response is lost, the order itself shows whether it is being refunded. */
export const applyForGuideRefund = (orderId: string) =>
  recoverIfLost(
    () => $http.ask(`${ORDERS}/refundApply`, { orderId }).then(() => true),
    async () => stateOf(await fetchGuideOrder(orderId)) === guideOrderStates.REFUNDING || undefined,
  )

/** A contact for questions about an order, for visitors and guides. */
export interface GuideService {
  name: string
  phone: string
  status?: number | string | null
}

export async function fetchGuideServices(): Promise<GuideService[]> {
  const text = await $http.ask<string>('/property/getValue', { id: 'GUIDE_SERVICE' })
  const services = JSON.parse(textOf(text) || '[]') as GuideService[]
  return listOf(services).filter(({ phone, status }) => phone && Number(status) === 1)
}
