import { settings } from '@/settings'
import { $http } from '@/utils/http'
import { addOnce } from '@/utils/lostAnswers'
import { listOf } from '@/utils/oddAnswers'

/** What the trip assistant keeps for a date, and how a whole tour gets there. */

export interface TripCard {
  /** The kind of place: 0 hotel, 1 scenic area, 2 village, 3 entertainment, 4 shopping, 7 hotel of the vendor, 8 food. */
  cardDataType: number
  cardDataId: string | number
}

export interface TripDay {
  /** "YYYY-MM-DD". */
  travelDate: string
  cardList: TripCard[]
}

export interface StoredDay {
  id: string | number
  existCardDtoList?: { cardDataType: number | string; existIds?: (string | number)[] | null }[] | null
}

declare module '@/kit/events' {
  interface AppEvents {
    /** The trip assistant holds something new: pages that show it load anew. */
    refreshSchedule: []
  }
}

/** Nothing where the visitor has no plans for the date. */
export const fetchStoredDay = (travelDate: string) =>
  $http.ask<StoredDay>(`${settings.TQV_API}/travelAssistant/queryForCardIdsByDate`, { travelDate })

/** A hotel is the same one whether or not the vendor's number was noted with it. */
const nameCard = (type: number | string, id: string | number) => `${Number(type) === 7 ? 0 : type}/${id}`

async function holdsDay({ travelDate, cardList }: TripDay): Promise<boolean> {
  if (!cardList.length) return true
  const stored = listOf((await fetchStoredDay(travelDate))?.existCardDtoList).flatMap(({ cardDataType, existIds }) =>
    listOf(existIds).map((id) => nameCard(cardDataType, id)),
  )
  return cardList.every(({ cardDataType, cardDataId }) => stored.includes(nameCard(cardDataType, cardDataId)))
}

async function holdsAll(days: readonly TripDay[]): Promise<true | undefined> {
  if (!days.some(({ cardList }) => cardList.length)) return
  return (await Promise.all(days.map(holdsDay))).every(Boolean) || undefined
}

/** Copies the days of a tour to the trip assistant, once: also where an earlier try did so and its answer was lost. */
export async function copyToAssistant(days: readonly TripDay[]): Promise<void> {
  await addOnce(
    async () => {
      await $http.ask(`${settings.TQV_API}/travelAssistant/createByCustomTour`, days as TripDay[])
      return true as const
    },
    () => holdsAll(days),
  )
}
