import { settings } from '@/settings'
import { $http } from '@/utils/http'
import { runInSequence } from '@/utils/lostAnswers'
import { listOf, textOf } from '@/utils/oddAnswers'

/** The trip assistant: the days that a visitor has planned, each with its places as cards. The back end keeps them. */

type Id = string | number

/** A place as it is stored. Each kind counts its ids by itself, so only both together name a place. */
export interface StoredCard {
  /** 0 to 8, see `cards.ts`. */
  cardDataType: number | string
  cardDataId: Id
  name?: string | null
}

/** What a day is sent as. Without an `id` it is new. */
export interface TripDayChange {
  id?: Id | null
  /** "YYYY-MM-DD" */
  travelDate: string
  cardList: StoredCard[]
}

/** The visitor's order for a place. */
export interface TripOrder {
  orderId: Id
  /** 1 tickets, 2 a room, 3 goods of the vendor's shop. */
  orderType: number | string
  orderStatus: number | string
  productName?: string | null
  quantity?: number | string | null
  /** For rooms: a second line, and the vendor's code of the hotel. */
  otherData?: string | null
  merchantId?: string | null
}

/** Something that goes well with a place. */
export interface Recommendation {
  /** 0 to 8: a place nearby, of this kind; 9: a travel guide. */
  relationType: number | string
  relationId: Id
  relationName: string
  marlixCode?: string | null
}

export interface CreativeGoods {
  goodsId: Id
  logo?: string | null
  name: string
  secondTitle?: string | null
}

/** A place with all that the back end tells of it. */
export interface TripCard extends StoredCard {
  firstImage?: string | null
  address?: string | null
  latitude?: number | string | null
  longitude?: number | string | null
  phone?: string | null
  /** Yuan for one person. */
  price?: number | string | null
  tagName?: string | null
  /** At restaurants of a vendor's hotel: the hotel's code. */
  introduction?: string | null
  /** JSON text of `CardExtra`. */
  extraData?: string | null
  marlixCode?: string | null
  /** The place is booked where there is a list, even an empty one. */
  orderList?: TripOrder[] | null
  relationTypeDTOS?: Recommendation[] | null
  creativeGoods?: CreativeGoods[] | null
}

export interface TripDay {
  id?: Id | null
  travelDate: string
  cardList: TripCard[]
}

/** What is stored for a date. */
export interface StoredDay {
  id: Id
  existCardDtoList?: { cardDataType: number | string; existIds?: Id[] | null }[] | null
}

declare module '@/kit/events' {
  interface AppEvents {
    /** The visitor's days have changed: whoever shows them loads them anew. */
    refreshSchedule: []
  }
}

const path = (name: string) => `${settings.TQV_API}/travelAssistant/${name}`

/**
 * Changes days by what they hold: reads them, and stores them whole. Who has left a page while it was adding something may
 * do so elsewhere, and must not overtake it.
 */
export const changeDays = <T>(change: () => Promise<T>): Promise<T> => runInSequence('tripDays', change)

async function fetchDays(query: object): Promise<TripDay[]> {
  const days = await $http.ask<TripDay[]>(path('queryForPage'), { ...query, showRecommendFlag: true })
  return listOf(days)
    .filter(({ travelDate }) => textOf(travelDate))
    .map((day) => ({ ...day, cardList: listOf(day.cardList) }))
}

export const fetchComingDays = () => fetchDays({ queryType: 1 })

/** Past days come in batches: 1 is the latest, 2 the one before it, and so on. */
export const fetchPastDays = (batch: number) => fetchDays({ queryType: 0, preMonthNum: batch })

/** Days without what the back end tells of their places. */
export const bareDays = (days: readonly TripDay[]): TripDayChange[] =>
  days.map(({ id, travelDate, cardList }) => ({
    id,
    travelDate,
    cardList: cardList.map(({ cardDataType, cardDataId, name }) => ({ cardDataType, cardDataId, name })),
  }))

/** Stores all coming days as they are given, with their cards in this order. */
export const updateDays = (days: readonly TripDay[]) => $http.ask(path('update'), bareDays(days))

/** Stores days, each with all of its cards: those that a date has already must be among them. */
export const createDays = (days: readonly TripDayChange[]) => $http.ask(path('create'), days)

/** What is stored for a date; nothing where the visitor has no such day yet. */
export const fetchStoredDay = (travelDate: string) =>
  $http.ask<StoredDay>(path('queryForCardIdsByDate'), { travelDate })

/** Adds days of a tour. */
export const createTourDays = (days: readonly TripDayChange[]) => $http.ask(path('createByCustomTour'), days)
