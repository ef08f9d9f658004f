import { settings } from '@/settings'
import { $http } from '@/utils/requests/http'
import { runInSequence } from '@/utils/requests/lostAnswers'
import { listOf, textOf } from '@/utils/requests/oddAnswers'

/** The trip assistant: the days that a visitor has planned, with a card for each place. The back end stores them. */

type Id = string | number

/** The kinds of places in the trip assistant: the `cardDataType` of their cards. */
export const cardTypes = {
  HOTEL: 0,
  SCENIC: 1,
  /** A farm that takes guests. */
  COUNTRY: 2,
  ENTERTAINMENT: 3,
  SHOPPING: 4,
  TRAFFIC: 5,
  TRAVEL_AGENCY: 6,
  /** A hotel whose rooms the vendor sells. */
  VENDOR_HOTEL: 7,
  FOOD: 8,
  /** A travel guide to read. Only recommended. */
  GUIDE: 9,
} as const

/** A place as it is stored. Ids are only unique within a kind, so it takes both fields to identify a place. */
export interface StoredCard {
  /** See `cardTypes`. May be a string. */
  cardDataType: number | string
  cardDataId: Id
  name?: string | null
}

/** A day to be stored. Without an `id` it is new. */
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

/** A place nearby, or a travel guide, recommended with a card. */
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

/** A place with all its data from the back end. */
export interface TripCard extends StoredCard {
  firstImage?: string | null
  address?: string | null
  latitude?: number | string | null
  longitude?: number | string | null
  phone?: string | null
  /** In yuan, for one person. */
  price?: number | string | null
  tagName?: string | null
  /** For restaurants of a vendor's hotel, the hotel's code. */
  introduction?: string | null
  /** A `CardExtra` as a JSON string. */
  extraData?: string | null
  marlixCode?: string | null
  /** If there is a list, even an empty one, the place is booked. */
  orderList?: TripOrder[] | null
  relationTypeDTOS?: Recommendation[] | null
  creativeGoods?: CreativeGoods[] | null
}

export interface TripDay {
  id?: Id | null
  travelDate: string
  cardList: TripCard[]
}

/** The stored cards of a date. */
export interface StoredDay {
  id: Id
  existCardDtoList?: { cardDataType: number | string; existIds?: Id[] | null }[] | null
}

declare module '@/kit/events' {
  interface AppEvents {
    /** The visitor's days may have changed: pages that show them reload them. */
    refreshSchedule: []
  }
}

const path = (name: string) => `${settings.TQV_API}/travelAssistant/${name}`

/**
 * Runs a change that reads days and then stores them as a whole. Changes run in sequence: if a visitor leaves a page
 * while it is adding places, and adds others elsewhere, the second change must not overtake the first.
 */
export const changeDays = <T>(change: () => Promise<T>): Promise<T> => runInSequence('tripDays', change)

async function fetchDays(query: object): Promise<TripDay[]> {
  const days = await $http.ask<TripDay[]>(path('queryForPage'), { ...query, showRecommendFlag: true })
  return listOf(days)
    .filter(({ travelDate }) => textOf(travelDate))
    .map((day) => ({ ...day, cardList: listOf(day.cardList) }))
}

export const fetchComingDays = () => fetchDays({ queryType: 1 })

/** Loads a batch of past days: 1 is the latest batch, 2 the one before it, and so on. */
export const fetchPastDays = (batch: number) => fetchDays({ queryType: 0, preMonthNum: batch })

/** Reduces days to the fields that are stored. */
export const bareDays = (days: readonly TripDay[]): TripDayChange[] =>
  days.map(({ id, travelDate, cardList }) => ({
    id,
    travelDate,
    cardList: cardList.map(({ cardDataType, cardDataId, name }) => ({ cardDataType, cardDataId, name })),
  }))

/** Stores all coming days, with their cards in this order. */
export const updateDays = (days: readonly TripDay[]) => $http.ask(path('update'), bareDays(days))

/** Stores days, each with all of its cards, including those that the date already has. */
export const createDays = (days: readonly TripDayChange[]) => $http.ask(path('create'), days)

/** Loads the stored cards of a date. There is no data if the visitor has no such day yet. */
export const fetchStoredDay = (travelDate: string) =>
  $http.ask<StoredDay>(path('queryForCardIdsByDate'), { travelDate })

/** Adds days of a tour. */
export const createTourDays = (days: readonly TripDayChange[]) => $http.ask(path('createByCustomTour'), days)
