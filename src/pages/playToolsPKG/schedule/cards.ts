import { open } from '@/kit/nav'
import type { Query } from '@/kit/query'
import { stayOf } from '@/pages/hotelPKG/stay'
import { useStore } from '@/store'
import { addDays, destinationDate } from '@/utils/dates'
import { $goHotelDetail } from '@/utils/globalMethods/products'
import { textOf } from '@/utils/requests/oddAnswers'
import { cardTypes } from './api'
import type { TripCard, Recommendation, TripOrder } from './api'

/** The kinds of places in the trip assistant, and the pages that their cards open. */

const { HOTEL, SCENIC, COUNTRY, ENTERTAINMENT, SHOPPING, TRAFFIC, TRAVEL_AGENCY, VENDOR_HOTEL, FOOD, GUIDE } = cardTypes

interface CardType {
  name: string
  /** The page of such a place. It takes the place's id. */
  page?: string
}

/** By `cardDataType`. */
const types: Record<string, CardType> = {
  [HOTEL]: { name: '入住酒店', page: '/pages/indexPKG/hotelDetail/main' },
  [SCENIC]: { name: '景区', page: '/pages/scenicPKG/detail/main' },
  [COUNTRY]: { name: '农家乐', page: '/pages/playToolsPKG/xcyDetail/main' },
  [ENTERTAINMENT]: { name: '娱乐场所', page: '/pages/indexPKG/recreationDetail/main' },
  [SHOPPING]: { name: '购物场所', page: '/pages/indexPKG/shopingDetail/main' },
  [TRAFFIC]: { name: '交通类型', page: '/pages/indexPKG/tripDetail/main' },
  [TRAVEL_AGENCY]: { name: '旅行社', page: '/pages/indexPKG/travelDetail/main' },
  [VENDOR_HOTEL]: { name: 'Marlix酒店' },
  [FOOD]: { name: '餐饮商家', page: '/pages/indexPKG/foodsDetail/main' },
  [GUIDE]: { name: '', page: '/pages/indexPKG/strategyDetail/main' },
}

export const typeName = ({ cardDataType }: TripCard): string => types[cardDataType]?.name ?? ''

const is = ({ cardDataType }: TripCard, ...codes: number[]) => codes.includes(Number(cardDataType))
export const isHotel = (card: TripCard) => is(card, HOTEL, VENDOR_HOTEL)
export const isFood = (card: TripCard) => is(card, FOOD)
export const isScenic = (card: TripCard) => is(card, SCENIC)

/** Booked places can be neither moved nor removed. */
export const isBooked = ({ orderList }: TripCard) => Boolean(orderList)

/* ---------- data of the vendor ---------- */

export interface CardExtra {
  opentimes?: string
  mxHotelCode?: string
  mxHotelLevel?: string
  /** A web page with a guide in augmented reality. */
  arUrl?: string
  marlixScenicName?: string
  marlixScenicCode?: string
}

/** Returns the card's extra data, or `undefined` if it is missing or malformed. */
export function extraOf({ extraData }: TripCard): CardExtra | undefined {
  try {
    const extra = JSON.parse(textOf(extraData)) as unknown
    return extra && typeof extra === 'object' ? extra : undefined
  } catch {
    return undefined
  }
}

/** The vendor's code of a hotel, or of the hotel that a restaurant belongs to. */
export function hotelCodeOf(card: TripCard): string {
  const extra = extraOf(card)
  const own = textOf(card.marlixCode) || textOf(extra?.mxHotelCode)
  // Restaurants may have the code in `introduction` even if there is extra data.
  return own || (extra && !isFood(card) ? '' : textOf(card.introduction))
}

/** Whether the vendor sells rooms there. */
export const hasRooms = (card: TripCard): boolean =>
  is(card, VENDOR_HOTEL) || (isFood(card) && Boolean(textOf(card.introduction) || extraOf(card)?.mxHotelCode))

/* ---------- what a tap opens ---------- */

/** Chooses the night of a planned day, unless it is over or the visitor's stay already includes it. */
function chooseNight(date: string): void {
  const store = useStore()
  const { startDate, endDate } = store.calendar
  const isChosen = startDate <= date && date < endDate
  if (date >= destinationDate() && !isChosen) store.setCalendar(stayOf(date, addDays(date, 1)))
}

/** Opens a hotel. With the `date` of the card, it offers the rooms whose price the card shows. */
export function openHotel(card: TripCard, date?: string): void {
  const code = hotelCodeOf(card)
  if (!code) return
  if (date && !isBooked(card)) chooseNight(date)
  $goHotelDetail({ code }, { name: textOf(card.name), picture: textOf(card.firstImage) || undefined })
}

/** Opens the page of a place. With the `date` of the card, it offers what is sold there for that day, unless it is over. */
export function openCard(card: TripCard, date?: string): void {
  const { cardDataType, cardDataId, name, firstImage } = card
  if (is(card, VENDOR_HOTEL) || (isFood(card) && extraOf(card)?.mxHotelCode)) return openHotel(card, date)
  const page = types[cardDataType]?.page
  const preview = { name: textOf(name), picture: textOf(firstImage) || undefined }
  const isOver = date !== undefined && date < destinationDate()
  if (page) void open(page, { id: cardDataId, date: isOver ? undefined : date }, undefined, { preview })
}

export const isGuide = ({ relationType }: Recommendation): boolean => Number(relationType) === GUIDE

/** Opens a recommended place, like the card with the same `date` beside which it is shown. */
export function openRecommendation(place: Recommendation, date?: string): void {
  const { relationType, relationId, relationName, marlixCode } = place
  const cardDataType = Number(relationType) === FOOD && marlixCode ? VENDOR_HOTEL : relationType
  openCard({ cardDataType, cardDataId: relationId, name: relationName, marlixCode }, date)
}

/** By `orderType`. */
const orderPages: Record<string, (order: TripOrder) => [page: string, query: Query]> = {
  1: ({ orderId }) => ['/pages/scenicPKG/marlixTicket/ticketOrderInfo', { orderCode: orderId, productType: 'ticket' }],
  2: ({ orderId, merchantId }) => ['/pages/hotelPKG/order/detail', { orderNo: orderId, hotelCode: merchantId }],
  3: ({ orderId }) => ['/pages/shopPKG/marlix/order', { orderId }],
}

export function openOrder(order: TripOrder): void {
  const page = orderPages[order.orderType]?.(order)
  if (page) void open(...page)
}
