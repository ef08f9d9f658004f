import type { NearbyHotel } from '@/pages/myPKG/order/recommendations'
import { hotels as service, page, sort, type PageQuery } from './server'
import { areas, hotels, placeOf, priceOn, withDistance } from './world'

interface Around extends PageQuery {
  beginDate: string
  currentLatitude?: number
  currentLongitude?: number
  /** The middle of a map. */
  latitude?: number
  longitude?: number
  /** In metres. */
  distance?: string
  keyword?: string
  /** 3: the cheapest first, 4: the most expensive first, otherwise the nearest. */
  sortType?: number
}

const orders = { 3: { ascs: ['price'] }, 4: { descs: ['price'] } }

/** The hotels around a place, for a stay. Without a place, all hotels without their distance. */
export default [
  service.post<{ records: (NearbyHotel & { hotelStarName: string })[]; total: number }, Around>(
    '/hotelinfo/queryForPageCurrent',
    ({ params }) => {
      const { beginDate, currentLatitude: latitude, currentLongitude: longitude, distance, sortType } = params
      const found = withDistance(hotels, placeOf({ latitude, longitude }) ?? placeOf(params))
        .filter(({ name }) => name.includes(params.keyword ?? ''))
        .filter((hotel) => (hotel.distance ?? 0) <= Number(distance || Infinity))
        .map((hotel) => ({
          code: hotel.code,
          hotelGroupCode: hotel.hotelGroupCode,
          hotelPicUrl: hotel.coverUrl,
          hotelName: hotel.name,
          hotelStar: `${hotel.star}`,
          hotelStarName: hotel.starName,
          latitude: hotel.latitude,
          longitude: hotel.longitude,
          isOfficialRating: hotel.star > 3,
          distance: hotel.distance,
          businessName: areas.find(({ areaCode }) => areaCode === hotel.areaCode)?.name,
          address: hotel.address,
          hotelGroupName: '霁川文旅酒店',
          price: priceOn(beginDate, hotel.price) * 100,
        }))
      return page(sort(found, orders[sortType as 3] ?? { ascs: ['distance'] }), params)
    },
  ),
]
