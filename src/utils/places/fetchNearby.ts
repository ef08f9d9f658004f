import { pointOf } from '@/kit/location'
import { useStore } from '@/store'
import { $http } from '../requests/http'
import type { Page } from '../requests/http'
import { listOf } from '../requests/oddAnswers'

interface Place {
  distance?: unknown
  marlixScenicInfo?: { distance?: unknown } | null
}

/**
 * Loads places with their distances from the visitor. It leaves out the distances if the visitor's position is unknown:
 * then the back end measures them from the centre of the city, or of the map. Rejects if the response has no data,
 * unless it `mayBeMissing`: then there are no places.
 */
export async function fetchNearby<T extends Place>(
  path: string,
  query: object,
  mayBeMissing = false,
): Promise<Page<T>> {
  const visitor = pointOf(useStore().cLocation)
  const page = mayBeMissing
    ? ((await $http.ask<Page<T>>(path, query)) ?? { records: [], total: 0 })
    : await $http.load<Page<T>>(path, query)
  if (visitor) return page
  for (const place of listOf(page)) {
    delete place.distance
    delete place.marlixScenicInfo?.distance
  }
  return page
}
