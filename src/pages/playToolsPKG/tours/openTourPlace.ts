import { open } from '@/kit/nav'
import { placeId, placeName, tourKinds } from './kinds'
import type { KindKey } from './kinds'
import { placePicture } from './placePicture'
import type { TourPlace } from './records'

export function openTourPlace(key: KindKey, place: TourPlace): void {
  const preview = { name: placeName(place), picture: placePicture(key, place) }
  if (key === 'hotel' && place.marlixCode) {
    void open('/pages/hotelPKG/hotelDetail/main', { code: place.marlixCode }, undefined, { preview })
  } else void open(tourKinds[key].page, { id: placeId(key, place) }, undefined, { preview })
}
