import type { CodeCheck, GuideIncome } from '@/pages/guide/admin/api'
import type { GuideOrderQuery, GuideOrderRequest, GuideQuery, PlacedGuideOrder } from '@/pages/guide/api'
import type { DayPrice, GuideOrder, TourGuide } from '@/pages/guide/records'
import { app, encrypted, features, page, refuse, web, type Visitor } from './server'
import { dayPrices, findGuide, guideDictionary, guideRecord } from './tourGuides/guides'
import * as booked from './tourGuides/orders'
import { guides } from './world'

/** Visitors book a tour guide for a day, and the guides manage their orders. */

const knownGuide = (id: string) => findGuide(id) ?? refuse('导游不存在或已停止接单')

/** The visitor's id as a tour guide. Refuses if they aren't one. */
const guideOf = (visitor: Visitor) =>
  guides.find(({ visitorId }) => visitorId === visitor.id)?.id ?? refuse('您不是导游')

interface OrderPage {
  record: string
  total: number
}

function orderPage(orders: readonly booked.BookedGuide[], query: GuideOrderQuery): OrderPage {
  const { statusArray } = query
  const { records, total } = page(
    orders.filter(({ status }) => !statusArray.length || statusArray.includes(`${status}`)),
    query,
  )
  return { record: encrypted<GuideOrder[]>(records.map(booked.asSent)), total }
}

export default [
  app.get<typeof guideDictionary>('/getDomainDataDict', () => guideDictionary),
  features.post<{ records: TourGuide[]; total: number }, GuideQuery>('/tour-guide/queryForAppPage', ({ params }) => {
    const { starLevel, language, tourRoute } = params
    const found = guides.filter(
      (guide) =>
        (!starLevel || Math.floor(guide.starLevel) === Number(starLevel)) &&
        (!language || `${guideRecord(guide).language}` === language) &&
        (!tourRoute || guide.scenicIds.includes(tourRoute)),
    )
    return page(found.map(guideRecord), params)
  }),
  features.post<TourGuide, { id: string }>('/tour-guide/queryForAppDetail', ({ params }) =>
    guideRecord(knownGuide(params.id)),
  ),
  features.post<DayPrice[], { tourGuideId: string; beginDate: string; endDate: string }>(
    '/tour-guide/date-price/queryForDailyPrices',
    ({ params: { tourGuideId, beginDate, endDate } }) =>
      dayPrices(knownGuide(tourGuideId), beginDate, endDate, booked.takenOn(tourGuideId)),
  ),

  features.post<string, GuideOrderRequest>('/guide/order/placeOrder', ({ params, visitor }) => {
    const { orderId, payParentNo } = booked.book(visitor, params)
    return encrypted<PlacedGuideOrder>({ orderId, payParentNo })
  }),
  features.post<OrderPage, GuideOrderQuery>('/guide/order/queryForPage', ({ params, visitor }) =>
    orderPage(booked.ordersOf(visitor), params),
  ),
  features.post<string, { id: string }>('/guide/order/queryForDetail', ({ params, visitor }) =>
    encrypted<GuideOrder>(booked.asSent(booked.findOrder(visitor, params.id))),
  ),
  features.post<null, { orderId: string }>('/guide/order/refundApply', ({ params, visitor }) => {
    booked.refund(visitor, params.orderId)
    return null
  }),

  features.post<OrderPage, GuideOrderQuery>('/guide/order/guide-user/queryGuideUserForPage', ({ params, visitor }) =>
    orderPage(booked.ordersOfGuide(guideOf(visitor)), params),
  ),
  features.post<string, { id: string }>('/guide/order/guide-user/queryGuideUserDetail', ({ params, visitor }) => {
    const found = booked.ordersOfGuide(guideOf(visitor)).find(({ orderId }) => orderId === params.id)
    return encrypted<GuideOrder>(booked.asSent(found ?? refuse('订单不存在')))
  }),
  features.post<CodeCheck, { exchangeCode: string }>(
    '/guide/order/guide-user/queryOrderWriteOffBefore',
    ({ params, visitor }) => {
      const { order, status } = booked.checkCode(guideOf(visitor), params.exchangeCode)
      return { order: order && booked.asSent(order), status }
    },
  ),
  features.post<null, { exchangeCode: string }>('/guide/order/guide-user/writeOff', ({ params, visitor }) => {
    booked.redeem(guideOf(visitor), params.exchangeCode)
    return null
  }),
  features.post<GuideIncome>('/guide/order/guide-user/queryOrderCountGuideIncome', ({ visitor }) =>
    booked.incomeOf(guideOf(visitor)),
  ),

  /** For tests: changes an order, such as the time when it was placed. */
  web.post<null, { orderId: string } & Partial<GuideOrder>>('sandbox/guideOrder', ({ params }) => {
    booked.change(params)
    return null
  }),
]
