import type { TripCard, TripDay } from './api'
import { cardsBeside, placeKey, takeCard } from './storedCards'

/** Functions that rearrange the visitor's days. They return new days, and leave the given ones unchanged. */

type Days = readonly TripDay[]

/** Copies the lists of cards, so that cards can be taken out of them. */
const cardsByDate = (days: Days) => new Map(days.map(({ travelDate, cardList }) => [travelDate, [...cardList]]))

const withCards = (days: Days, changes: Record<number, TripDay['cardList']>): TripDay[] =>
  days.map((day, index) => (changes[index] ? { ...day, cardList: changes[index] } : day))

/** Removes a card from a date. If the days have reloaded since the visitor's tap, removes the new card for its place. */
export const removeCard = (days: Days, date: string, card: TripCard): TripDay[] =>
  days.map((day) => {
    if (day.travelDate !== date) return day
    const cardList = [...day.cardList]
    if (cardList.includes(card)) cardList.splice(cardList.indexOf(card), 1)
    else takeCard(cardList, card)
    return { ...day, cardList }
  })

/** Swaps a card with its neighbour, or moves it to the day before or after. At either end of the trip it stays. */
export function moveCard(days: Days, day: number, index: number, step: -1 | 1): TripDay[] {
  const cards = [...days[day]!.cardList]
  const [card] = cards.splice(index, 1)
  if (!card) return [...days]
  const to = index + step
  if (to >= 0 && to <= cards.length) {
    cards.splice(to, 0, card)
    return withCards(days, { [day]: cards })
  }
  const neighbour = days[day + step]?.cardList
  if (!neighbour) return [...days]
  return withCards(days, { [day]: cards, [day + step]: step < 0 ? [...neighbour, card] : [card, ...neighbour] })
}

/**
 * Merges the visitor's changes with what has been added and removed elsewhere in the meantime. `before` has the days as
 * they were stored when the visitor began, `now` as they are stored now.
 */
export function joinNews(edited: Days, before: Days, now: Days): TripDay[] {
  const cardsOn = (days: Days, date: string) => days.find(({ travelDate }) => travelDate === date)?.cardList ?? []
  const joined = edited.map((day) => {
    const then = cardsOn(before, day.travelDate)
    const since = cardsOn(now, day.travelDate)
    // Only cards that were stored on this day can be gone from it. One that the visitor has moved here isn't stored
    // here yet.
    const gone = cardsBeside(then, since)
    // Cards in `day` aren't new, even if they are stored by now: the response to an earlier attempt may have been lost.
    const added = cardsBeside(since, [...then, ...day.cardList])
    return { ...day, cardList: [...cardsBeside(day.cardList, gone), ...added] }
  })
  const isNew = (day: TripDay) => !edited.some(({ travelDate }) => travelDate === day.travelDate)
  return [...joined, ...now.filter(isNew)].sort((a, b) => a.travelDate.localeCompare(b.travelDate))
}

/** Changes that aren't stored yet: the days as the visitor has arranged them, and as they were stored before. */
export interface MovedDays {
  edited: TripDay[]
  before: TripDay[]
}

/** Leaves out the days that are over. A card that was moved to such a day stays where it is stored. */
export function withoutPast({ edited, before }: MovedDays, today: string): MovedDays {
  const isOver = ({ travelDate }: TripDay) => travelDate < today
  const own = cardsByDate(before)
  const moved = edited
    .filter(isOver)
    .flatMap(({ travelDate, cardList }) => cardList.filter((card) => !takeCard(own.get(travelDate), card)))
  return {
    edited: edited.filter((day) => !isOver(day)),
    before: before
      .filter((day) => !isOver(day))
      .map((day) => ({ ...day, cardList: day.cardList.filter((card) => !takeCard(moved, card)) })),
  }
}

/** Whether both have the same places on the same days, in the same order. */
export function isSameTrip(one: Days, other: Days): boolean {
  const places = (days: Days) =>
    days
      .filter(({ cardList }) => cardList.length)
      .map(({ travelDate, cardList }) => [travelDate, ...cardList.map(placeKey)].join())
      .sort()
  return places(one).join(' ') === places(other).join(' ')
}

/**
 * Fills in the data of the `known` cards. The same hotel may be on several days but booked on only one: cards that are
 * still on their date get their data first, then moved cards get what is left.
 */
export function fillIn(days: Days, known: Days): TripDay[] {
  const left = cardsByDate(known)
  const own = days.map(({ travelDate, cardList }) => cardList.map((card) => takeCard(left.get(travelDate), card)))
  const others = [...left.values()].flat()
  return days.map((day, index) => ({
    ...day,
    cardList: day.cardList.map((card, at) => ({
      ...card,
      ...(own[index]![at] ?? takeCard(others, card)),
      cardDataType: card.cardDataType,
    })),
  }))
}
