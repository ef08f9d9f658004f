import { choosePlace } from '@/kit/location'
import type { Place } from '@/kit/location'
import { whileLoading } from '@/kit/ui'
import { fetchAddress } from './globalMethods/cities'

/**
 * Lets the visitor choose a place for the operator to read: a spot without a name comes with its address, not with bare
 * coordinates. Resolves with nothing when they change their mind; rejects when their position can't be told.
 */
export async function chooseAddress(): Promise<Place | undefined> {
  const place = await choosePlace()
  if (!place || place.name) return place
  const address = await whileLoading(fetchAddress(place)).catch(() => '')
  return { ...place, address: address || place.address }
}
