import type { ListedProduct } from '@/components/shop/products'
import { settings } from '@/settings'
import { placeServices } from '@/utils/places/placeServices'
import type { PlaceService } from '@/utils/places/placeServices'
import { $http } from '@/utils/requests/http'
import type { Page } from '@/utils/requests/http'
import { partsOf, textOf } from '@/utils/requests/oddAnswers'

/** The destination's places other than scenic areas. Each kind has its own service, with its own fields. */

/** 1 hotel, 2 restaurant, 3 entertainment, 4 shopping, 5 traffic, 6 travel agency. */
export type PlaceKind = '1' | '2' | '3' | '4' | '5' | '6'

export interface Place {
  title: string
  /** The first is the cover. */
  imgList: string[]
  /** The pictures that can be enlarged. If empty, only the tapped one is. */
  detailPath: string[]
  /** In display format, such as "09:00-21:00". */
  businessTime: string
  phones: string[]
  /** In yuan, shown unchanged. */
  perCapitaPrice?: number | string | null
  /** Metres from the visitor. */
  distance?: number | string | null
  areaName?: string | null
  address?: string | null
  latitude?: number | string | null
  longitude?: number | string | null
  /** The place's store in the operator's shop. */
  subMchId?: string | null
  /** HTML. */
  content?: string | null
}

/** The fields that all kinds have in common, and those that only some have. */
export interface PlaceRecord extends Omit<Place, 'title' | 'imgList' | 'detailPath' | 'businessTime' | 'phones'> {
  /** 0: the place has been taken down. */
  status?: number | string | null
  hotelName?: string | null
  storeName?: string | null
  name?: string | null
  detailPath?: string[] | null
  coverPath?: string | null
  image?: string[] | null
  detailImgs?: string[] | null
  /** Several numbers are joined by ";". */
  telephone?: string | null
  phone?: string | null
  businessTime?: string | null
  businessStartTime?: string | null
  businessEndTime?: string | null
  startTime?: string | null
  endTime?: string | null
}

interface Kind {
  service: PlaceService
  read: (record: PlaceRecord) => { title: unknown; pictures: unknown; phone: unknown; hours: unknown }
}

const span = (from: unknown, to: unknown) => (from && to ? `${textOf(from)}-${textOf(to)}` : '')
const named = ({ name, detailPath, telephone, businessTime }: PlaceRecord) => ({
  title: name,
  pictures: detailPath,
  phone: telephone,
  hours: businessTime,
})

const kinds: Record<PlaceKind, Kind> = {
  1: {
    service: 'hotel',
    read: (record) => ({ ...named(record), title: record.hotelName }),
  },
  2: {
    service: 'food',
    read: (record) => ({
      ...named(record),
      title: record.storeName,
      pictures: record.detailPath?.length ? record.detailPath : record.coverPath,
    }),
  },
  3: { service: 'entertainment', read: named },
  4: { service: 'shopping', read: named },
  5: {
    service: 'traffic',
    read: ({ name, image, phone, businessStartTime, businessEndTime }) => ({
      title: name,
      pictures: image,
      phone,
      hours: span(businessStartTime, businessEndTime),
    }),
  },
  6: {
    service: 'travelAgency',
    read: ({ name, detailImgs, phone, startTime, endTime }) => ({
      title: name,
      pictures: detailImgs,
      phone,
      hours: span(startTime, endTime),
    }),
  },
}

export function readPlace(kind: PlaceKind, record: PlaceRecord): Place {
  const { title, pictures, phone, hours } = kinds[kind].read(record)
  return {
    ...record,
    title: textOf(title),
    imgList: partsOf([pictures].flat()),
    detailPath: partsOf([record.detailPath].flat()),
    phones: partsOf(phone, ';'),
    businessTime: textOf(hours),
  }
}

/** `null` if there is no such place, or if it has been taken down. */
export async function fetchPlace(
  kind: PlaceKind,
  id: string,
  { latitude = '', longitude = '' }: Partial<Record<'latitude' | 'longitude', number | ''>>,
): Promise<Place | null> {
  const { detail, id: key } = placeServices[kinds[kind].service]
  const position = { currentLatitude: latitude, currentLongitude: longitude }
  const record = await $http.ask<PlaceRecord>(detail, { [key]: id, ...position })
  return !record || `${record.status}` === '0' ? null : readPlace(kind, record)
}

/** The top few products of a place's store, with those that the operator recommends first. */
export const fetchHotGoods = (subMchId: string) =>
  $http.load<Page<ListedProduct>>(`${settings.TQV_API}/product/base/queryForPage`, {
    pageNo: 1,
    pageSize: 4,
    placeCode: '',
    subMchId,
    productStatus: 1,
    orderByItems: ['recommend', 'purchased_number', 'id'].map((column) => ({ column, asc: false })),
  })
