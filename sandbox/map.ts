import { web } from './server'
import { areas, distance, hotels, scenicAreas, stores, type Place } from './world'

/** The places that the map service knows at the made-up destination. */

interface Found {
  name: string
  address: string
  /** Longitude first. */
  location: string
}

/** The streets around the town squares. With them there is something near the visitor in every town. */
const corners = ['游客服务中心', '客运站', '人民广场', '中心小学', '农贸市场', '卫生院', '邮政局', '文化馆']

const places = [
  ...scenicAreas.map(({ name, detailArea, latitude, longitude }) => ({
    name,
    address: detailArea,
    latitude,
    longitude,
  })),
  ...hotels,
  ...stores,
  ...areas.flatMap((area) =>
    corners.map((corner, index) => ({
      name: `${area.name}${corner}`,
      address: `${area.fullName}${area.town}${index * 6 + 3}号`,
      latitude: area.latitude + Math.sin(index * 2.4) * 0.0013 * (index + 1),
      longitude: area.longitude + Math.cos(index * 2.4) * 0.0013 * (index + 1),
    })),
  ),
]

export default [
  web.get('/map/places', ({ params }: { params: { location?: string; keywords?: string } }) => {
    const [longitude = 0, latitude = 0] = (params.location ?? '').split(',').map(Number)
    const from: Place = { latitude, longitude }
    const words = params.keywords?.trim()
    const pois: Found[] = places
      .filter((place) => (words ? `${place.name}${place.address}`.includes(words) : distance(place, from) < 5000))
      .sort((one, other) => distance(one, from) - distance(other, from))
      .slice(0, 20)
      .map(({ name, address, latitude, longitude }) => ({
        name,
        address,
        location: `${longitude.toFixed(6)},${latitude.toFixed(6)}`,
      }))
    return Response.json({ status: '1', pois })
  }),
]
