import { settings } from '@/settings'
import { useStore } from '@/store'
import { filterNulls } from '@/utils/filters'
import { findHotelsTonight } from '@/utils/marlix/hotels'
import type { FoundHotel } from '@/utils/marlix/hotels'
import { $http } from '@/utils/requests/http'
import type { Page } from '@/utils/requests/http'
import { listOf, partsOf } from '@/utils/requests/oddAnswers'
import type { RelationIds, ScenicRecord } from '../records'

/** Hotels at a scenic area. The operator chooses the hotels, the vendor has their prices for tonight. */

/** A hotel in the operator's list of the vendor's hotels. */
export interface HotelEntry {
  id: string
  hotelCode: string
  hotelGroupCode?: string
  descript: string
  photo?: string | null
  picturesList?: string[] | null
}

export interface LabelHotel extends HotelEntry {
  extraLogo: string
  /** In yuan; -1 if the hotel is full. Missing if the vendor sells none of its rooms. */
  minPrice?: number
}

/** A hotel near an area, by the vendor's code. */
export interface NearHotel {
  marlixCode?: string | null
}

const fetchEntries = async (hotelIds: RelationIds): Promise<HotelEntry[]> =>
  listOf(await $http.ask<HotelEntry[]>(`${settings.TQV_API}/marlixHotel/queryForList`, { hotelIds }))

/** Loads the hotels of a label, in the operator's order. */
export async function fetchLabelHotels(ids: RelationIds): Promise<LabelHotel[]> {
  const priced = await findHotelsTonight({ pageSize: 1000 })
  return (await fetchEntries(ids)).map((hotel) => ({
    ...hotel,
    minPrice: priced.find(({ code }) => `${code}` === `${hotel.hotelCode}`)?.priceMin ?? undefined,
    extraLogo: hotel.photo || partsOf(hotel.picturesList)[0] || '',
  }))
}

/** Loads the hotels that the operator recommends near an area, or else those of its city. */
export async function fetchNearHotels({ relateHotelId, cityCode }: ScenicRecord): Promise<NearHotel[]> {
  const recommended = listOf(relateHotelId)
  if (recommended.length) {
    return (await fetchEntries(recommended)).map(({ hotelCode }) => ({ marlixCode: hotelCode }))
  }
  return listOf(
    await $http.ask<Page<NearHotel>>('/hotel/pageList', {
      pageSize: 50,
      boundaryStatus: useStore().inScenic ? 1 : 0,
      areaCode: cityCode,
      sortType: 5,
      status: 1,
      isMarlixHotel: true,
      isFilterImage: true,
      orderByItems: [{ column: 'distance', asc: true }],
    }),
  )
}

const SHOWN = 10

/** The hotels that have rooms on sale, with their prices for this visitor. */
export async function priceHotels(hotels: readonly NearHotel[]): Promise<FoundHotel[]> {
  const codes = hotels.flatMap(({ marlixCode }) => marlixCode || [])
  // Without any code the vendor would list all its hotels.
  if (!codes.length) return []
  const { cardLevel, cardType } = useStore().mxUserInfo
  return findHotelsTonight({ hotelCodes: codes.join(), pageSize: SHOWN, ...filterNulls({ cardLevel, cardType }) })
}
