import type { NearbyHotel } from '@/pages/myPKG/order/recommendations'
import { hotels as service, page, sort, type PageQuery } from './server'
import { areas, hotels, placeOf, priceOn, withDistance } from './world'

interface Around extends PageQuery {
  beginDate: string
  currentLatitude?: number
  currentLongitude?: number
  /** In metres. */
  distance?: string
}

/** The hotels around a place, for a stay. Without a place all of them, with no distance. */
export default [
  service.post<{ records: NearbyHotel[]; total: number }, Around>('/hotelinfo/queryForPageCurrent', ({ params }) => {
    const { beginDate, currentLatitude: latitude, currentLongitude: longitude, distance } = params
    const found = withDistance(hotels, placeOf({ latitude, longitude }))
      .filter((hotel) => (hotel.distance ?? 0) <= Number(distance || Infinity))
      .map((hotel) => ({
        code: hotel.code,
        hotelGroupCode: hotel.hotelGroupCode,
        hotelPicUrl: hotel.coverUrl,
        hotelName: hotel.name,
        hotelStar: `${hotel.star}`,
        isOfficialRating: hotel.star > 3,
        distance: hotel.distance,
        businessName: areas.find(({ areaCode }) => areaCode === hotel.areaCode)?.name,
        address: hotel.address,
        hotelGroupName: '霁川文旅酒店',
        price: priceOn(beginDate, hotel.price) * 100,
      }))
    return page(sort(found, { ascs: ['distance'] }), params)
  }),
]
