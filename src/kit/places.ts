import { settings } from '@/settings'
import { fillAddress } from './location'
import type { Place, Point } from './location'

/** What map services answer to a search around a point; a missing address comes as an empty list. */
interface Answer {
  pois?: { name: string; address: string | []; location: string }[]
}

/** Places around a point, the nearest first; with a keyword those that fit it, also far ones. */
export async function findPlaces(near: Point, keyword: string, signal: AbortSignal): Promise<Place[]> {
  const answer = await fetch(fillAddress(settings.PLACE_SEARCH, { ...near, keyword }), { signal })
  if (!answer.ok) throw new Error(`The search for places answered ${answer.status}`)
  const { pois = [] } = (await answer.json()) as Answer
  return pois.map(({ name, address, location }) => {
    const [longitude = 0, latitude = 0] = location.split(',').map(Number)
    return { name, address: address || '', latitude, longitude } as Place
  })
}
