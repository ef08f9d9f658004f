import { mxGet } from '@/utils/marlix/client'
import { listOf, textOf } from '@/utils/requests/oddAnswers'
import { identity } from './api'

/** A hotel that distributors work for. Code 0 is the hotel group itself. */
export interface GroupHotel {
  code: string
  name: string
  hotelGroupCode: string
}

export const isGroup = ({ code }: { code?: string | number | null }) => Number(code ?? 0) === 0

export async function fetchGroupHotels(): Promise<GroupHotel[]> {
  const { hotelCode, hotelGroupCode, appid } = identity
  const response = await mxGet<
    { code: string | number; descript?: string | null; hotelGroupCode?: string | null }[] | null
  >('/api/distribution/registerHotelList', { hotelCode, hotelGroupCode, appid })
  return listOf(response).map((hotel) => ({
    code: textOf(hotel.code),
    name: textOf(hotel.descript),
    hotelGroupCode: textOf(hotel.hotelGroupCode),
  }))
}
