import { inject, provide, shallowReactive } from 'vue'
import type { InjectionKey } from 'vue'
import { addDays } from '@/utils/dates'
import { mxPost } from '@/utils/marlix/client'
import { listOf } from '@/utils/requests/oddAnswers'

/** The lowest prices of the vendor's hotels on a date. One request for each date serves all cards of a page. */

interface PricedHotel {
  code: string | number
  /** In yuan. -1 if the hotel is full. */
  priceMin?: number | null
}

const fetchPrices = (date: string) =>
  mxPost<{ resultInfos?: PricedHotel[] | null } | null>('/api/hotel/findHotelByCondition', {
    fromDate: date,
    toDate: addDays(date, 1),
    ota: 'wechat',
    otaChannel: 'wechat',
    hasPriceMin: true,
    hotelWithProductOnly: true,
    pageSize: 1000,
  }).then((response) => listOf(response?.resultInfos))

interface RoomPrices {
  ask: (date: string) => void
  /** `undefined` if the price isn't known. */
  find: (date: string, hotelCode: string) => number | undefined
}

const key: InjectionKey<RoomPrices> = Symbol('room prices')

export function provideRoomPrices(): void {
  const prices = shallowReactive(new Map<string, PricedHotel[]>())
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
