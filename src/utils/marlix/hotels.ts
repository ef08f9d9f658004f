import { todayAndTomorrow } from '../filters'
import { listOf } from '../requests/oddAnswers'
import { mxPost } from './client'

/** A hotel, as returned by the vendor's search. */
export interface FoundHotel {
  id: string
  /** The vendor's codes of the hotel and its group. They may arrive as numbers: compare them as strings. */
  code: string
  hotelGroupCode: string
  descript: string
  extraLogo?: string | null
  /** Joined by ";". */
  pictures?: string | null
  /** Up to 5. */
  score?: number | string | null
  /** The level and its grade, joined by "/". */
  starLevel?: string | null
  /** "T": takes no bookings at present. */
  suspendBooking?: 'T' | 'F' | null
  /** HTML. */
  liveReason?: string | null
  address?: string | null
  mxHotelThemes?: { descript: string }[] | null
  /** The lowest price for the stay, in yuan; -1: full. */
  priceMin?: number | null
}

export interface FoundHotels {
  resultInfos?: FoundHotel[] | null
  totalRows?: number | null
}

export interface HotelQuery {
  /** "YYYY-MM-DD". If missing, the vendor takes tonight. */
  fromDate?: string
  toDate?: string
  /** Joined by ",". */
  hotelCodes?: string
  /** The vendor's code; empty for the whole country. */
  city?: string
  keyWord?: string
  firstResult?: number
  pageSize?: number
  cardLevel?: string
  cardType?: string
  orderEvaluate?: 'desc'
  orderPrice?: 'asc' | 'desc'
  orderDistance?: 'asc'
  /** Ids joined by ",". */
  starLevel?: string
  brand?: string
  priceStart?: number | null
  priceEnd?: number | null
  clientLatitude?: number
  clientLongitude?: number
  /** In metres, from this position. */
  radius?: number | ''
  /** By default `true`: only hotels that have rooms on sale. */
  hotelWithProductOnly?: boolean
}

/** Finds hotels, with their prices for the stay. */
export const findHotels = (query: HotelQuery): Promise<FoundHotels | null> =>
  mxPost('/api/hotel/findHotelByCondition', {
    ota: 'wechat',
    otaChannel: 'wechat',
    hotelWithProductOnly: true,
    hasPriceMin: true,
    ...query,
  })

/** Finds hotels, with their prices for tonight. */
export const findHotelsTonight = async (query: HotelQuery): Promise<FoundHotel[]> =>
  listOf(
    (await findHotels({ fromDate: todayAndTomorrow(), toDate: todayAndTomorrow('tomorrow'), ...query }))?.resultInfos,
  )
