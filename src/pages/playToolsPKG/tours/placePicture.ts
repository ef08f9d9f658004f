import { smallPicture } from '@/utils/globalMethods/pictures'
import { partsOf, textOf } from '@/utils/requests/oddAnswers'
import type { KindKey } from './kinds'
import type { TourPlace } from './records'

/** The picture for a place's tile. It is small, except for scenic areas. */
export function placePicture(key: KindKey, place: TourPlace): string | undefined {
  const picture = [
    ...[place.coverUrl, place.homeImage, place.indexImg, place.avatar, place.coverPath, place.hotelPicUrl].map(textOf),
    ...[place.detailPath, place.imageList, place.pictureList].flatMap((pictures) => partsOf(pictures)),
  ].find(Boolean)
  return key === 'scenic' ? picture : smallPicture(picture, 'mini')
}
