import { $fmtMxScenic } from '@/utils/globalMethods/scenic'
import type { MxScenic } from '@/utils/globalMethods/scenic'
import { $http } from '@/utils/http'
import type { Page } from '@/utils/http'
import { listOf, textOf } from '@/utils/oddAnswers'
import type { PageQuery } from '@/utils/usePagedList'
import { placeName } from './kinds'
import type { KindKey } from './kinds'
import type { TourPlace } from './records'

/** The places that a visitor can choose from for a day. */

interface Source {
  path: string
  /** What the question calls the searched name. */
  word: string
  more?: object
}

/** In the order of the editor's tabs. */
const sources: Record<KindKey, Source> = {
  hotel: { path: '/hotel/pageList', word: 'hotelName' },
  scenic: { path: '/scenic/queryForPage', word: 'name', more: { typeId: '01' } },
  food: { path: '/foodmap/pageList', word: 'storeName' },
  country: { path: '/country/queryForPage', word: 'countryName', more: { type: '01' } },
  entertainment: { path: '/entertainment/pageList', word: 'name' },
  shopping: { path: '/shopping/pageList', word: 'name' },
}
export const choiceKeys = Object.keys(sources) as KindKey[]

export async function fetchChoices(key: KindKey, name: string, { pageNo, pageSize }: PageQuery) {
  const { path, word, more } = sources[key]
  const answer = await $http.load<Page<TourPlace>>(path, { pageNo, pageSize, status: 1, [word]: name, ...more })
  return { records: listOf(answer).map((place) => $fmtMxScenic(place as MxScenic) as TourPlace), total: answer.total }
}

/** What a place tells of itself where it can be chosen. */
export interface ChoiceTexts {
  name: string
  picture: string
  tag: string
  businessTime: string
  address: string
  price: string
  description: string
}

export function describeChoice(key: KindKey, place: TourPlace): ChoiceTexts {
  const { openStartTime: opens, openEndTime: closes } = place
  const isVendors = key === 'scenic' && place.marlixScenicCode && place.marlixScenicInfo
  const tags = {
    hotel: place.hotelStarName,
    food: place.storeTypeDesc,
    scenic: isVendors ? place.levelDesc : place.tag,
  }
  return {
    name: placeName(place),
    picture: textOf(place.coverUrl) || textOf(key === 'country' ? place.avatar : '') || textOf(place.coverPath),
    tag: textOf((tags as Partial<Record<KindKey, unknown>>)[key] ?? place.tag),
    businessTime: isVendors ? (opens && closes ? `${opens} - ${closes}` : '') : textOf(place.businessTime),
    address: textOf(key === 'country' ? place.countryPlacePlus : place.address),
    price: textOf(place.price),
    description: textOf(place.description),
  }
}
