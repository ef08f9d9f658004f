import { expect, it } from 'vitest'
import type { TripDay } from './api'
import { fillIn, joinNews, moveCard, removeCard, withoutPast } from './moves'

/** Reads days from a string with a letter for each place: "ab c" has a and b on the first day, c on the second. */
const days = (text: string): TripDay[] =>
  text.split(' ').map((places, index) => ({
    id: index,
    travelDate: `2026-12-${30 + index}`,
    cardList: [...places.replace('-', '')].map((cardDataId) => ({ cardDataType: 1, cardDataId })),
  }))
const text = (all: TripDay[]) =>
  all.map(({ cardList }) => cardList.map(({ cardDataId }) => cardDataId).join('') || '-').join(' ')

it.each([
  ['ab c', [0, 1, -1], 'ba c'],
  ['ab c', [0, 0, 1], 'ba c'],
  ['ab c', [1, 0, -1], 'abc -'],
  ['ab c', [0, 1, 1], 'a bc'],
  ['a - b', [0, 0, 1], '- a b'],
  ['ab c', [0, 0, -1], 'ab c'],
  ['ab c', [1, 0, 1], 'ab c'],
] as const)('turns %s by the move %j into %s', (before, [day, index, step], after) => {
  const all = days(before)
  expect(text(moveCard(all, day, index, step))).toBe(after)
  expect(text(all)).toBe(before)
})

it.each([
  ['the tapped one', 'aba c', undefined, 'ab c'],
  ['the new one for its place, if the days have reloaded since the tap', 'ab c', 'xba c', 'xb c'],
  ['none, if it was removed elsewhere', 'a c', 'b ca', 'b ca'],
])('removes a card: %s', (_, before, now, after) => {
  const tapped = days(before)
  const card = tapped[0]!.cardList.filter(({ cardDataId }) => cardDataId === 'a').pop()!
  expect(text(removeCard(now ? days(now) : tapped, tapped[0]!.travelDate, card))).toBe(after)
})

it.each([
  // b was moved to the second day, and a tour has added x to that day in the meantime.
  ['a bc', 'ab c', 'ab cx', 'a bcx'],
  // A removed place doesn't come back.
  ['a c', 'ab c', 'ab c', 'a c'],
  // The changes were stored, and only the response was lost.
  ['a bc', 'ab c', 'a bc', 'a bc'],
  ['ba', 'ab', 'ab x', 'ba x'],
  // b was removed elsewhere. It stays only if the visitor has moved it to another day.
  ['ba c', 'ab c', 'a c', 'a c'],
  ['a bc', 'ab c', 'a c', 'a bc'],
  // Elsewhere, b was moved to the second day.
  ['ba c', 'ab c', 'a cb', 'a cb'],
])('merges the edited days %s, stored as %s before and as %s now, into %s', (edited, before, now, joined) => {
  expect(text(joinNews(days(edited), days(before), days(now)))).toBe(joined)
})

it.each([
  // a was moved from the day that is over, c to it.
  ['bc a -', 'ab - c', '- - c', '- a c'],
  ['b a -', 'ab - -', '- - x', '- a x'],
  // a was also on the day that is over. On the next day it was removed, or moved from there to the first day.
  ['a - b', 'a a b', '- a b', '- - b'],
  ['aa - b', 'a a b', '- a b', '- a b'],
])('merges the edited days %s, stored as %s before and one day later as %s, into %s', (edited, before, now, joined) => {
  const left = withoutPast({ edited: days(edited), before: days(before) }, '2026-12-31')
  expect(text([days('-')[0]!, ...joinNews(left.edited, left.before, days(now).slice(1))])).toBe(joined)
})

it.each([
  // The known days, the arranged days and the result, with the hotel's type (7 the vendor's, 0 not) and its booking.
  ['unmoved', '7A 0B', '7 0', '7A 0B'],
  ['the unbooked one moved past the day of the booked one', '0 7A -', '- 7 0', '- 7A 0'],
  ['the unbooked one moved to an earlier day', '7A - 0', '7 0 -', '7A 0 -'],
  ['one of them removed', '7A 0B', '- 0', '- 0B'],
  ['one of them removed from the stored trip since', '7A -', '7 0', '7A 0'],
])('keeps the bookings of a hotel on two days (%s): %s', (_, known, arranged, filled) => {
  const read = (text: string): TripDay[] =>
    text.split(' ').map((card, index) => ({
      id: index,
      travelDate: `2026-12-${30 + index}`,
      cardList: card === '-' ? [] : [{ cardDataType: card[0]!, cardDataId: 1, ...(card[1] && { address: card[1] }) }],
    }))
  expect(fillIn(read(arranged), read(known))).toEqual(read(filled))
})
