import { $fmtMxScenic } from '@/utils/globalMethods/scenic'
import { listOf } from '@/utils/requests/oddAnswers'
import { kindKeys, kindOf, placeId } from './kinds'
import type { KindKey } from './kinds'
import type { RouteDay, TourPlace, TourPlan } from './records'

/** Functions for the days of a tour. They return new days, and leave the given ones unchanged. */

export const placesOf = (day: RouteDay | undefined, key: KindKey): TourPlace[] => listOf(day?.[kindOf(key).list])

export const holdsPlace = (day: RouteDay | undefined, key: KindKey, id: string): boolean =>
  placesOf(day, key).some((place) => placeId(key, place) === id)

function withPlaces(day: RouteDay, key: KindKey, places: TourPlace[]): RouteDay {
  const { list, ids, id } = kindOf(key)
  return { ...day, [list]: places, [ids]: places.map((place) => place[id] ?? '') }
}

export const addPlace = (day: RouteDay, key: KindKey, place: TourPlace): RouteDay =>
  withPlaces(day, key, [...placesOf(day, key), place])

export const removePlace = (day: RouteDay, key: KindKey, id: string): RouteDay =>
  withPlaces(
    day,
    key,
    placesOf(day, key).filter((place) => placeId(key, place) !== id),
  )

/** Returns why the days can't be saved, as a message for the visitor. `undefined` if they can. */
export function missingIn(days: readonly (RouteDay | undefined)[]): string | undefined {
  const lacks = (key: KindKey) => days.some((day) => !placesOf(day, key).length)
  if (!days.length || lacks('scenic')) return '每天请至少选择一家景区'
  if (lacks('hotel')) return '每天请至少勾选一家酒店'
}

const dayName = (index: number) => `第${index + 1}天`
const PER_DAY = 3

/** Makes a day for each scenic area of a plan, and distributes the other places among the days. */
export function composeDays(plan: TourPlan): RouteDay[] {
  const scenics = listOf(plan.scenicVos).map((scenic) => $fmtMxScenic(scenic as never) as TourPlace)
  const pictured = (places: TourPlace[] | null | undefined) =>
    listOf(places).filter(({ detailPath }) => detailPath?.[0])
  const pools = {
    scenic: scenics.filter((one) => one.coverUrl || one.scenicCoverPath || one.homeImage),
    shopping: pictured(plan.shoppingVos),
    entertainment: pictured(plan.entertainmentVos),
    country: listOf(plan.countryVos),
  }
  // Restaurants and hotels have a list for each day. If it is missing, the day has none.
  const ofDay = (lists: TourPlace[][] | null | undefined, index: number) =>
    listOf(Array.isArray(lists) ? lists[index] : undefined)
  const shared = (places: TourPlace[], index: number) => places.slice(index * PER_DAY, (index + 1) * PER_DAY)

  return scenics.map((_, index) => {
    const places: Record<KindKey, TourPlace[]> = {
      scenic: pools.scenic.slice(index, index + 1),
      food: ofDay(plan.foodMapVOSList, index),
      hotel: ofDay(plan.hotelVosList, index),
      country: shared(pools.country, index),
      shopping: shared(pools.shopping, index),
      entertainment: shared(pools.entertainment, index),
    }
    return kindKeys.reduce<RouteDay>((day, key) => withPlaces(day, key, places[key]), { name: dayName(index) })
  })
}

/** Removes the places from a day: their ids are enough for the back end. */
export function withoutPlaces(day: RouteDay): Partial<RouteDay> {
  const rest: Partial<RouteDay> = { ...day }
  for (const key of kindKeys) delete rest[kindOf(key).list]
  return rest
}

/** Texts of this length are only needed on the page of a place. */
const LONG_TEXT = 400

/**
 * Prepares days for the phone's storage, which can't hold much: removes the long texts of the places. `forLater` also
 * removes the distances, as the visitor will be elsewhere by then.
 */
export function lightDays(days: readonly RouteDay[], forLater = false): RouteDay[] {
  const isKept = ([field, value]: [string, unknown]) =>
    !(forLater && field === 'distance') && (typeof value !== 'string' || value.length < LONG_TEXT)
  const lighten = (place: TourPlace) => Object.fromEntries(Object.entries(place).filter(isKept))
  return days.map((day) =>
    kindKeys.reduce((light, key) => ({ ...light, [kindOf(key).list]: placesOf(day, key).map(lighten) }), day),
  )
}
