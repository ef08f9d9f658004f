import { placeServices, readFacts, readPlaces } from '@/utils/places/placeServices'
import type { PlaceFields, PlaceService } from '@/utils/places/placeServices'
import { $http } from '@/utils/requests/http'
import { textOf } from '@/utils/requests/oddAnswers'
import type { PageQuery } from '@/utils/requests/usePagedList'
import type { TourPlace } from '../tours/records'
import { cardTypes } from './api'
import type { StoredCard } from './api'

/** The eight kinds of places that a visitor can add to their days. Each kind has its own service. */

interface Listed extends TourPlace {
  perCapitaPrice?: number | string | null
}

/** A place, converted for its row, with the card to store. */
export interface AddablePlace {
  card: StoredCard
  name: string
  tag: string
  hours: string
  address: string
  price: string
  perCapitaPrice: string
  description: string
  /** Empty if there is no picture. */
  cover: string
  record: TourPlace
}

export interface AddableKind {
  key: string
  name: string
  path: string
  fields: PlaceFields
  /** The field for the keyword in requests. */
  word: string
  more?: object
  card: (record: Listed) => StoredCard
  /** Reads what `fields` can't name. */
  read?: (record: Listed) => Partial<Record<'tag' | 'address' | 'hours', unknown>>
}

/** Returns what all kinds have in common. `cardDataType` is the type of the kind's cards. */
const of = (key: PlaceService, cardDataType: number) => {
  const { label: name, path, id, fields } = placeServices[key]
  const card = (record: Listed): StoredCard => ({ cardDataType, cardDataId: record[id] ?? '' })
  return { key, name, path, fields, word: fields.name, card }
}

const between = (start: unknown, end: unknown, dash = '-') =>
  textOf(start) && textOf(end) && `${textOf(start)}${dash}${textOf(end)}`

/** Empty for a price of 0, which means that there is none. */
const sum = (price: unknown) => (Number(price) ? textOf(price) : '')

export const addableKinds: readonly AddableKind[] = [
  {
    ...of('hotel', cardTypes.HOTEL),
    // The vendor's hotels have their own type of card.
    card: ({ hotelId = '', marlixCode }) => ({
      cardDataType: marlixCode ? cardTypes.VENDOR_HOTEL : cardTypes.HOTEL,
      cardDataId: hotelId,
    }),
  },
  {
    ...of('scenic', cardTypes.SCENIC),
    word: 'scenicName',
    more: { typeId: '01' },
    read(record) {
      const { tag, levelDesc, businessTime, openStartTime, openEndTime, detailArea, address } = record
      const isVendors = Boolean(record.marlixScenicCode && record.marlixScenicInfo)
      const hours = between(openStartTime, openEndTime, ' - ')
      return {
        address: address ?? detailArea,
        // For the vendor's scenic areas, the vendor's data is more reliable than the back end's.
        ...(isVendors ? { tag: levelDesc, hours } : { tag: tag ?? levelDesc, hours: businessTime ?? hours }),
      }
    },
  },
  of('food', cardTypes.FOOD),
  { ...of('country', cardTypes.COUNTRY), more: { type: '01' } },
  of('entertainment', cardTypes.ENTERTAINMENT),
  of('shopping', cardTypes.SHOPPING),
  of('traffic', cardTypes.TRAFFIC),
  of('travelAgency', cardTypes.TRAVEL_AGENCY),
]

function readPlace({ fields, card, read }: AddableKind, record: Listed): AddablePlace {
  const facts = readFacts(fields, record)
  const hours = fields.closes ? between(facts.opens, facts.closes) : record.businessTime
  const own = { tag: record.tag, address: record.address, hours, ...facts, ...read?.(record) }
  const name = textOf(own.name)
  return {
    card: { ...card(record), name },
    name,
    tag: textOf(own.tag),
    hours: textOf(own.hours),
    address: textOf(own.address),
    price: sum(record.price),
    perCapitaPrice: sum(record.perCapitaPrice),
    description: textOf(record.description),
    cover: textOf(own.cover),
    record,
  }
}

/** Loads a page of the places of a kind: all of them, or those with the keyword in their names. */
export async function fetchAddable(kind: AddableKind, word: string, { pageNo, pageSize }: PageQuery) {
  const query = { status: 1, pageNo, pageSize, ...kind.more, [kind.word]: word }
  const response = await $http.ask<{ records?: Listed[]; total?: number }>(kind.path, query)
  return { records: readPlaces(response).map((record) => readPlace(kind, record)), total: response?.total }
}
