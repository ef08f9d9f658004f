import { $fmtMxScenic } from '@/utils/globalMethods/scenic'
import type { MxScenic } from '@/utils/globalMethods/scenic'
import { $http } from '@/utils/http'
import { listOf, textOf } from '@/utils/oddAnswers'
import { placeServices } from '@/utils/placeServices'
import type { PlaceService } from '@/utils/placeServices'
import type { PageQuery } from '@/utils/usePagedList'
import type { TourPlace } from '../tours/records'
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
  /** The field for the keyword in requests. */
  word: string
  more?: object
  card: (record: Listed) => StoredCard
  /** Reads the fields that have other names in this kind's records than in the row. */
  read?: (record: Listed) => Partial<Record<'name' | 'tag' | 'address' | 'cover' | 'hours', unknown>>
}

/** Returns what all kinds have in common. `cardDataType` is the type of the kind's cards. */
const of = (key: PlaceService, cardDataType: number) => {
  const { label: name, path, id } = placeServices[key]
  return { key, name, path, card: (record: Listed): StoredCard => ({ cardDataType, cardDataId: record[id] ?? '' }) }
}

const between = (start: unknown, end: unknown, dash = '-') =>
  textOf(start) && textOf(end) && `${textOf(start)}${dash}${textOf(end)}`

/** Empty for a price of 0, which means that there is none. */
const sum = (price: unknown) => (Number(price) ? textOf(price) : '')

const coverPath = (record: Listed) => ({ cover: record.coverPath })

export const addableKinds: readonly AddableKind[] = [
  {
    ...of('hotel', 0),
    word: 'hotelName',
    // The vendor's hotels have their own type of card.
    card: ({ hotelId = '', marlixCode }) => ({ cardDataType: marlixCode ? 7 : 0, cardDataId: hotelId }),
    read: ({ hotelName, hotelStarName, coverPath }) => ({ name: hotelName, tag: hotelStarName, cover: coverPath }),
  },
  {
    ...of('scenic', 1),
    word: 'scenicName',
    more: { typeId: '01' },
    read(record) {
      const isVendors = Boolean(record.marlixScenicCode && record.marlixScenicInfo)
      const { name, tag, levelDesc, businessTime, openStartTime, openEndTime, detailArea, address, coverUrl } =
        $fmtMxScenic(record as MxScenic) as Listed
      const hours = between(openStartTime, openEndTime, ' - ')
      return {
        name,
        address: address ?? detailArea,
        cover: coverUrl,
        // For the vendor's scenic areas, the vendor's data is more reliable than the back end's.
        ...(isVendors ? { tag: levelDesc, hours } : { tag: tag ?? levelDesc, hours: businessTime ?? hours }),
      }
    },
  },
  {
    ...of('food', 8),
    word: 'storeName',
    read: ({ storeName, coverPath }) => ({ name: storeName, cover: coverPath }),
  },
  {
    ...of('country', 2),
    word: 'countryName',
    more: { type: '01' },
    read: ({ countryName, countryPlacePlus, avatar }) => ({
      name: countryName,
      address: countryPlacePlus,
      cover: avatar,
    }),
  },
  {
    ...of('entertainment', 3),
    word: 'name',
    read: coverPath,
  },
  {
    ...of('shopping', 4),
    word: 'name',
    read: coverPath,
  },
  {
    ...of('traffic', 5),
    word: 'name',
    read: ({ businessStartTime, businessEndTime, indexImage }) => ({
      hours: between(businessStartTime, businessEndTime),
      cover: indexImage,
    }),
  },
  {
    ...of('travelAgency', 6),
    word: 'name',
    read: ({ startTime, endTime, indexImg }) => ({ hours: between(startTime, endTime), cover: indexImg }),
  },
]

function readPlace(kind: AddableKind, record: Listed): AddablePlace {
  const own = { name: record.name, tag: record.tag, address: record.address, ...kind.read?.(record) }
  const name = textOf(own.name)
  return {
    card: { ...kind.card(record), name },
    name,
    tag: textOf(own.tag),
    hours: textOf(own.hours ?? record.businessTime),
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
  const answer = await $http.ask<{ records?: Listed[]; total?: number }>(kind.path, query)
  return { records: listOf(answer).map((record) => readPlace(kind, record)), total: answer?.total }
}
