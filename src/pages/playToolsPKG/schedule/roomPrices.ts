import { inject, provide, shallowReactive } from 'vue'
import type { InjectionKey } from 'vue'
import { addDays } from '@/utils/dates'
import { findHotels } from '@/utils/marlix/hotels'
import type { FoundHotel } from '@/utils/marlix/hotels'
import { listOf } from '@/utils/requests/oddAnswers'

/** The lowest prices of the vendor's hotels on a date. One request for each date serves all cards of a page. */

const fetchPrices = async (date: string) =>
  listOf((await findHotels({ fromDate: date, toDate: addDays(date, 1), pageSize: 1000 }))?.resultInfos)

interface RoomPrices {
  ask: (date: string) => void
  /** `undefined` if the price isn't known. */
  find: (date: string, hotelCode: string) => number | undefined
}

const key: InjectionKey<RoomPrices> = Symbol('room prices')

export function provideRoomPrices(): void {
  const prices = shallowReactive(new Map<string, FoundHotel[]>())
  const requestedDates = new Set<string>()
  provide(key, {
    ask(date) {
      if (requestedDates.has(date)) return
      requestedDates.add(date)
      fetchPrices(date).then(
        (hotels) => prices.set(date, hotels),
        // Forget the failed request, so that the next card retries.
        () => requestedDates.delete(date),
      )
    },
    find: (date, hotelCode) => prices.get(date)?.find(({ code }) => `${code}` === hotelCode)?.priceMin || undefined,
  })
}

export const useRoomPrices = (): RoomPrices => inject(key)!
