/*
 * Answers the trip assistant's calls from one shared list, `days`, which holds the planned days of
 * all visitors. Reads go through `daysOf`, which picks the visitor's own days in date order.
 * Writes find a day by its id or its date, start one if the date has none yet, and pass the cards
 * through `short` before storing them. The paged query turns stored cards into full ones with
 * `describe`, while the query by date returns bare ids grouped by type.
 */
import type { StoredCard, StoredDay, TripDay, TripDayChange } from '@/pages/playToolsPKG/schedule/api'
import { features, refuse, state, type Visitor } from './server'
import { describe } from './trips/cards'
import { daysAhead, day } from './world'

/** The trip assistant: the days that visitors have planned. */

interface PlannedDay {
  id: string
  visitorId: string
  travelDate: string
  cards: StoredCard[]
}

/** Builds a day from the kinds and ids of its places. The app's `schedule/cards.ts` names the kinds. */
const planned = (later: number, ...places: [type: number, id: string][]): PlannedDay => ({
  id: `${9800 + later}`,
  visitorId: '1001',
  travelDate: day(later),
  cards: places.map(([cardDataType, cardDataId]) => ({ cardDataType, cardDataId })),
})

/** The first visitor has been here before, and is in the middle of a journey: some of its places are booked. */
const days = state<PlannedDay[]>('tripDays', () => [
  planned(-40, [1, '1002'], [8, '7006']),
  planned(-19, [1, '1008'], [3, '7101'], [8, '7001']),
  planned(-6, [7, '2006'], [1, '1002']),
  planned(-1, [1, '1003'], [8, '7007'], [4, '7201']),
  planned(0, [1, '1008'], [8, '7001'], [7, '2002']),
  planned(1, [2, '7601'], [3, '7101'], [0, '2003'], [5, '7301']),
  planned(2, [1, '1001'], [8, '7005'], [7, '2001'], [6, '7401']),
  planned(4),
  planned(5, [1, '1011'], [7, '2001']),
])

/**
 * `filter` makes a new array, so sorting leaves the stored list as it is, but the elements are the
 * stored objects themselves. Setting `cards` on a result therefore changes the visitor's plan.
 */
const daysOf = ({ id }: Visitor) =>
  days.value.filter(({ visitorId }) => visitorId === id).sort((a, b) => a.travelDate.localeCompare(b.travelDate))

const findDay = (visitor: Visitor, date: string) => daysOf(visitor).find(({ travelDate }) => travelDate === date)

/**
 * Drops other fields of a card and fixes the types of the two it keeps, so '8' becomes 8 and 7001
 * becomes '7001'. Grouping by type and matching orders compare with `===` and need this.
 */
const short = ({ cardDataType, cardDataId }: StoredCard): StoredCard => ({
  cardDataType: Number(cardDataType),
  cardDataId: `${cardDataId}`,
})

/** The number of days that a batch of past days covers. */
const BATCH_DAYS = 30

function startDay(visitor: Visitor, travelDate: string): PlannedDay {
  // Negating the comparison also refuses a date for which `daysAhead` gives `NaN`. Today counts as
  // 0 and is allowed.
  if (!(daysAhead(travelDate) >= 0)) refuse('出行日期已过')
  // The number follows the list's length, which only grows here: after the nine days above, the
  // first started day gets 9909.
  const started = { id: `${9900 + days.value.length}`, visitorId: visitor.id, travelDate, cards: [] }
  days.value.push(started)
  return started
}

export default [
  features.post<TripDay[], { queryType: 0 | 1; showRecommendFlag?: boolean; preMonthNum?: number }>(
    '/travelAssistant/queryForPage',
    ({ params: { queryType, showRecommendFlag, preMonthNum = 1 }, visitor }) =>
      daysOf(visitor)
        .filter(({ travelDate }) => {
          const ahead = daysAhead(travelDate)
          // Counts batches back from yesterday: 19 days ago gives ceil(19 / 30) = 1, and 40 days
          // ago gives 2. Today belongs with the future days.
          return queryType ? ahead >= 0 : ahead < 0 && Math.ceil(-ahead / BATCH_DAYS) === preMonthNum
        })
        .map(({ id, travelDate, cards }) => ({
          id,
          travelDate,
          cardList: cards.map((card) => describe(card, travelDate, visitor, Boolean(showRecommendFlag))),
        })),
  ),
  features.post<StoredDay | null, { travelDate: string }>(
    '/travelAssistant/queryForCardIdsByDate',
    ({ params, visitor }) => {
      const found = findDay(visitor, params.travelDate)
      // Without a day the set is empty and the call returns `null`; a day without cards returns an
      // empty list instead.
      const types = [...new Set(found?.cards.map(({ cardDataType }) => cardDataType))]
      return (
        (found && {
          id: found.id,
          existCardDtoList: types.map((cardDataType) => ({
            cardDataType,
            existIds: found.cards.filter((card) => card.cardDataType === cardDataType).map((card) => card.cardDataId),
          })),
        }) ??
        null
      )
    },
  ),

  features.post<null, TripDayChange[]>('/travelAssistant/update', ({ params, visitor }) => {
    // Finds all the days before changing one, so an unknown id leaves them as they were.
    const found = params.map(({ id }) => daysOf(visitor).find((one) => one.id === `${id}`) ?? refuse('行程不存在'))
    found.forEach((one, index) => (one.cards = params[index]!.cardList.map(short)))
    return null
  }),
  // Replaces all cards of a date.
  features.post<null, TripDayChange[]>('/travelAssistant/create', ({ params, visitor }) => {
    for (const { travelDate, cardList } of params) {
      const one = findDay(visitor, travelDate) ?? startDay(visitor, travelDate)
      one.cards = cardList.map(short)
    }
    return null
  }),
  // Adds the cards to those of the date, even if it has them already.
  features.post<null, TripDayChange[]>('/travelAssistant/createByCustomTour', ({ params, visitor }) => {
    for (const { travelDate, cardList } of params) {
      const one = findDay(visitor, travelDate) ?? startDay(visitor, travelDate)
      one.cards.push(...cardList.map(short))
    }
    return null
  }),
]
