import type { PlaceRecord } from '@/utils/places/placeServices'
import type { StoredCard } from '../schedule/api'

/** Routes of the operator, and the tours that visitors make of them. Both consist of days with places. */

type Id = string | number

/** A place of a day. Each kind has some of the fields. */
export interface TourPlace extends PlaceRecord {
  hotelId?: Id
  /** Missing if the hotel can't be booked at the vendor. */
  marlixCode?: string | null
  pictureList?: string[] | null
  price?: number | string | null
}

type Places = TourPlace[] | null
type Ids = Id[] | null

/** The places of a day. */
export interface DayPlaces {
  scenicsInfo?: Places
  foodsInfo?: Places
  hotelManagementEntityList?: Places
  countryEntityList?: Places
  shoppingEntityList?: Places
  entertainmentEntityList?: Places
}

/** The ids of the places, in the same order. */
export interface DayIds {
  scenicIds?: Ids
  foodIds?: Ids
  hotelIds?: Ids
  countryIds?: Ids
  shoppingIds?: Ids
  entertainmentIds?: Ids
}

export interface RouteDay extends DayPlaces, DayIds {
  /** Missing for days that were composed on the phone. */
  id?: Id
  name: string
  /** What to do on the day. HTML, like `attention`, which says what to watch out for. */
  dayTrip?: string | null
  attention?: string | null
  strategyId?: Id | null
  /** The date and the cards of the day in the trip assistant, once it was copied there. */
  travelDate?: string
  cardList?: readonly StoredCard[]
}

export interface Checklist {
  id: Id
  listName: string
  clockInVos?: { name: string; isClockIn?: boolean | number | null }[] | null
}

export interface RouteStrategy {
  id: Id
  name: string
  days: number
  /** The area that the route begins in. */
  originCode?: string
  originCityName?: string
  indexImg?: string | null
  imgUrl?: string[] | null
  tag?: string[] | null
  /** HTML. */
  richText?: string | null
  clockInList?: Checklist[] | null
  liked?: 0 | 1 | null
  collected?: 0 | 1 | null
}

/** An entry in the visitor's list of tours. */
export interface CustomTour {
  id: Id
  name: string
  /** 1: opened like a route, 2: opened like a tour that was just composed. */
  type: number
  /** Empty if the tour was made without a route. */
  strategyId?: Id | null
  img?: string | null
  dstName?: string | null
  /** Such as "3天". */
  daysName?: string | null
  scenicName?: string[] | null
}

/** The back end's proposal for an area and a number of days. */
export interface TourPlan {
  scenicVos?: TourPlace[] | null
  shoppingVos?: TourPlace[] | null
  entertainmentVos?: TourPlace[] | null
  countryVos?: TourPlace[] | null
  /** One list for each day. */
  foodMapVOSList?: TourPlace[][] | null
  hotelVosList?: TourPlace[][] | null
}
