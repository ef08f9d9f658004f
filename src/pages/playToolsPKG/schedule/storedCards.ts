import { listOf } from '@/utils/requests/oddAnswers'
import { cardTypes } from './api'
import type { StoredCard, StoredDay } from './api'

/** The cards of a date as they are stored, in their order. */
export const cardsOf = (day: StoredDay | null | undefined): StoredCard[] =>
  listOf(day?.existCardDtoList).flatMap(({ cardDataType, existIds }) =>
    listOf(existIds).map((cardDataId) => ({ cardDataId, cardDataType })),
  )

/** Identifies a place. A hotel is the same one whether it is stored as the vendor's or not. */
export const placeKey = ({ cardDataType, cardDataId }: StoredCard): string =>
  `${Number(cardDataType) === cardTypes.VENDOR_HOTEL ? cardTypes.HOTEL : cardDataType}/${cardDataId}`

/** The cards for places that aren't among `others`. */
export function cardsBeside<T extends StoredCard>(cards: readonly T[], others: readonly StoredCard[] = []): T[] {
  const places = new Set(others.map(placeKey))
  return cards.filter((card) => !places.has(placeKey(card)))
}

/** Takes a card for the same place out of `others`, and returns it. `undefined` if there is none. */
export function takeCard<T extends StoredCard>(others: T[] = [], card: StoredCard): T | undefined {
  const at = others.findIndex((other) => placeKey(other) === placeKey(card))
  return at < 0 ? undefined : others.splice(at, 1)[0]
}
