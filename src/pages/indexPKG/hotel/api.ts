import { useStore } from '@/store'
import { fetchNearby } from '@/utils/places/fetchNearby'
import type { PageQuery } from '@/utils/requests/usePagedList'

/** A hotel of the operator's own list, or a must-stay hotel, which is booked at the vendor. */
export interface HotelRow {
  hotelId?: string | null
  hotelCode?: string | null
  hotelGroupCode?: string | null
  hotelName?: string | null
  /** The name if there is no `hotelName`. */
  descript?: string | null
  coverPath?: string | null
  photo?: string | null
  /** Metres. */
  distance?: number | null
  address?: string | null
}

export const MUST_STAY = '/mustHotel/queryForAppPage'
const ALL = '/hotel/pageList'

/** Loads the hotels of the current city. */
export function fetchHotels({ pageNo, pageSize }: PageQuery, mustStay: boolean, hotelName: string) {
  const { city, cLocation } = useStore()
  return fetchNearby<HotelRow>(mustStay ? MUST_STAY : ALL, {
    hotelName,
    status: 1,
    areaCode: city.areaCode,
    pageNo,
    pageSize,
    latitude: city.latitude,
    longitude: city.longitude,
    currentLatitude: cLocation.latitude ?? '',
    currentLongitude: cLocation.longitude ?? '',
  })
}
