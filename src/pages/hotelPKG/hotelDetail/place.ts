import { openPlace } from '@/kit/location'
import type { HotelBase } from '../records'

/** Shows a hotel in the phone's map app. */
export const showHotelOnMap = (
  { hotelLatitude, hotelLongitude, descript, address1 }: Partial<HotelBase>,
  scale = 18,
): Promise<void> =>
  openPlace({
    latitude: Number(hotelLatitude),
    longitude: Number(hotelLongitude),
    scale,
    name: descript ?? '',
    address: address1 ?? '',
  })
