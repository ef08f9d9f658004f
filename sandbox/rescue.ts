import type { FoundPlace } from '@/pages/servicePKG/rescue'
import { app, refuse } from './server'
import { areas, distance, placeOf, type Place } from './world'

/** Hospitals and police stations, as the map service returns them: in the towns, and a few out in the country. */
const names: Record<string, string[]> = {
  医院: ['人民医院', '中医院', '第二人民医院', '妇幼保健院'],
  派出所: ['城关派出所', '旅游派出所', '新区派出所'],
}

const found = Object.entries(names).flatMap(([keyword, all], turn) =>
  areas.flatMap((area) =>
    all.map((name, index) => ({
      keyword,
      name: area.name + name,
      adname: area.fullName,
      // The map service returns an empty list for a missing value.
      address: index === 2 ? ([] as []) : `${area.town}${index * 18 + turn * 7 + 5}号`,
      latitude: area.latitude + Math.sin(index * 2.4 + turn) * 0.004 * (index + 1),
      longitude: area.longitude + Math.cos(index * 2.4 + turn) * 0.004 * (index + 1),
    })),
  ),
)

export default [
  app.post<FoundPlace[], { keywords: string; location: string; offset?: number | string }>(
    '/amap/searchPoiToAround',
    ({ params }) => {
      const [longitude, latitude] = params.location.split(',')
      const from: Place = placeOf({ latitude, longitude }) ?? refuse('坐标有误')
      return found
        .filter(({ keyword }) => keyword === params.keywords)
        .sort((one, other) => distance(one, from) - distance(other, from))
        .slice(0, Number(params.offset ?? 20))
        .map(({ name, adname, address, ...place }) => ({
          name,
          adname,
          address,
          distance: `${distance(place, from)}`,
          location: `${place.longitude.toFixed(6)},${place.latitude.toFixed(6)}`,
        }))
    },
  ),
]
