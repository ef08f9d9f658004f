import { nightsBetween } from '../stay'
import type { StayDays } from './requests'

/** The URL parameters of the confirmation page: the stay to book, and the distributor who referred the visitor. */
export interface BookingLink {
  hotelCode: string
  hotelGroupCode: string
  productCode: string
  rmtype: string
  stay: StayDays
  distributorId: string
  distributorOpenId: string
}

/** `undefined` if the hotel, the product or a valid stay is missing. */
export function readBookingLink(query: Record<string, string>): BookingLink | undefined {
  const { hotelCode, hotelGroupCode = '', productCode, rmtype = '', startDate = '', endDate = '' } = query
  if (!hotelCode || !productCode || !(nightsBetween(startDate, endDate) > 0)) return undefined
  const { distributorId = '', distributorOpenId = '' } = query
  return {
    hotelCode,
    hotelGroupCode,
    productCode,
    rmtype,
    stay: { startDate, endDate },
    distributorId,
    distributorOpenId,
  }
}
