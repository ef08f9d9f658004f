import { settings } from '@/settings'
import { useStore } from '@/store'
import { $http } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'

/** The hotels that a visitor has marked with the heart on the hotel's page. */

export interface FavoriteHotel {
  /** The vendor's id. */
  id: string
  /** The vendor's codes of the hotel and its group. */
  code: string
  hotelGroupCode: string
  hotelPicUrl?: string | null
  hotelName: string
  /** How many stars it has. */
  hotelStar?: number | string | null
  /** Up to 5. */
  hotelScore?: number | string | null
  /** Joined by ",". */
  themeTagName?: string | null
  /** Metres from the visitor. */
  distance?: number | null
  address?: string | null
}

export interface FavoriteArea {
  areaName: string
  areaCode: string
  items?: FavoriteHotel[] | null
}

const FAVORITES = `${settings.HOTEL_API}/qvdoHotelFavorite`

/** Loads the visitor's favourites, by area. */
export async function fetchFavorites(): Promise<FavoriteArea[]> {
  const { latitude, longitude } = useStore().cLocation
  const query = { currentLatitude: latitude, currentLongitude: longitude }
  return listOf(await $http.ask<FavoriteArea[]>(`${FAVORITES}/userHotelFavoriteData`, query))
}

/** Marks a hotel as a favourite, or removes the mark. */
export const markFavorite = (hotelId: string, isFavorite: boolean): Promise<unknown> =>
  $http.ask(`${FAVORITES}/userFavoriteHotel`, { hotelId, status: isFavorite ? 1 : 0 })
