import { settings } from '@/settings'
import { fillAddress } from './location'
import type { Place, Point } from './location'

/** A map service's response to a search around a point. A missing address is an empty list. */
interface SearchResponse {
  pois?: { name: string; address: string | []; location: string }[]
}

/** Returns places around a point, the nearest first. With a keyword, returns only matches, also distant ones. */
export async function findPlaces(near: Point, keyword: string, signal: AbortSignal): Promise<Place[]> {
  const response = await fetch(fillAddress(settings.PLACE_SEARCH, { ...near, keyword }), { signal })
  if (!response.ok) throw new Error(`${response.status} from the search for places`)
  const { pois = [] } = (await response.json()) as SearchResponse
  return pois.map(({ name, address, location }) => {
    const [longitude = 0, latitude = 0] = location.split(',').map(Number)
    return { name, address: address || '', latitude, longitude } as Place
  })
}
