import type { PlaceRecord } from '../places'
import type { StoredCard } from '../schedule/api'

/** Routes of the operator, and the tours that visitors make of them: days with the places of each. */

type Id = string | number

/** A place of a day. Each kind has some of the fields. */
export interface TourPlace extends PlaceRecord {
  hotelId?: Id
  /** Missing where the hotel isn't booked at the vendor. */
  marlixCode?: string | null
  storeTypeDesc?: string | null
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

/** Their ids, in the same order. */
export interface DayIds {
  scenicIds?: Ids
  foodIds?: Ids
  hotelIds?: Ids
  countryIds?: Ids
  shoppingIds?: Ids
  entertainmentIds?: Ids
}

export interface RouteDay extends DayPlaces, DayIds {
  /** Days that were composed on the phone have none. */
  id?: Id
  name: string
  /** HTML, both: what to do on the day, and what to mind. */
  dayTrip?: string | null
  attention?: string | null
  strategyId?: Id | null
  /** When the day is and what it holds then, once it was copied to the trip assistant. */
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

/** A tour of the visitor's own, as their list has it. */
export interface CustomTour {
  id: Id
  name: string
  /** 1: opened like a route, 2: like a tour that was just composed. */
  type: number
  /** Empty where the tour was made without a route. */
  strategyId?: Id | null
  img?: string | null
  dstName?: string | null
  /** Such as "3天". */
  daysName?: string | null
  scenicName?: string[] | null
}

/** What the back end proposes for an area and a number of days. */
export interface TourPlan {
  scenicVos?: TourPlace[] | null
  shoppingVos?: TourPlace[] | null
  entertainmentVos?: TourPlace[] | null
  countryVos?: TourPlace[] | null
  /** One list for each day. */
  foodMapVOSList?: TourPlace[][] | null
  hotelVosList?: TourPlace[][] | null
}
