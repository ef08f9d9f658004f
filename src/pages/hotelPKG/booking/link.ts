import { nightsBetween } from '../stay'
import type { StayDays } from './requests'

/** What the address of a confirmation says: all that is booked, and who has led the visitor there. */
export interface BookingLink {
  hotelCode: string
  hotelGroupCode: string
  productCode: string
  rmtype: string
  stay: StayDays
  distributorId: string
  distributorOpenId: string
}

/** Nothing where something is missing. */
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
