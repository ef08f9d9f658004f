import type { MapPoint } from '@/components/MiniMap.vue'
import type { Point } from '@/kit/location'
import { open } from '@/kit/nav'
import { settings } from '@/settings'
import { useStore } from '@/store'
import { fetchNearby } from '@/utils/fetchNearby'
import { todayAndTomorrow } from '@/utils/filters'
import { smallPicture } from '@/utils/globalMethods/pictures'
import { $goHotelDetail } from '@/utils/globalMethods/products'
import { $fmtMxScenic } from '@/utils/globalMethods/scenic'
import type { MxScenic } from '@/utils/globalMethods/scenic'
import { listOf, partsOf, textOf } from '@/utils/oddAnswers'
import { placeServices } from '@/utils/placeServices'
import type { PlaceService } from '@/utils/placeServices'
import type { FilterChoice, FilterGroup } from './filters'

/** The places that maps list. Each kind has its own service, with its own fields. */

/** A place as the services send it. Each service has only some of the fields. */
export interface PlaceRecord extends Omit<MxScenic, 'latitude' | 'longitude' | 'distance'> {
  id?: string | number
  storeId?: string | number
  hotelName?: string | null
  storeName?: string | null
  countryName?: string | null
  /** The kind of a traffic service. */
  type?: string | null
  typeName?: string | null
  hotelStarName?: string | null
  areaName?: string | null
  address?: string | null
  countryPlacePlus?: string | null
  latitude?: number | string | null
  longitude?: number | string | null
  /** Metres from the visitor. */
  distance?: number | string | null
  businessTime?: string | null
  businessStartTime?: string | null
  businessEndTime?: string | null
  startTime?: string | null
  endTime?: string | null
  coverPath?: string | null
  indexImg?: string | null
  indexImage?: string | null
  avatar?: string | null
  hotelPicUrl?: string | null
  detailPath?: string[] | null
  image?: string[] | null
  /** In yuan, for one person. */
  cost?: number | string | null
  /** The vendor's codes for a hotel. */
  code?: string
  hotelGroupCode?: string
  /** Some records contain the texts and pictures for their card. */
  title?: string | null
  subTitle?: string | null
  tag?: string | null
  imgsUrl?: string[] | null
  showLocation?: boolean | null
}

/** A place, converted for its card and its marker. */
export interface ListedPlace extends MapPoint {
  title: string
  subTitle: string
  address: string
  startTime: string
  endTime: string
  cover?: string
  tag: string
  record: PlaceRecord
}

type CardField = 'title' | 'subTitle' | 'address' | 'startTime' | 'endTime' | 'coverUrl' | 'imgsUrl' | 'tag'

export interface PlaceKind {
  title: string
  path: string
  /** The field with the name, in records and in requests. */
  name: 'name' | 'hotelName' | 'storeName' | 'countryName'
  /** The field for the name in requests, if it differs there. `null` if the list can't be searched by name. */
  word?: 'keyword' | null
  groups: readonly FilterGroup[]
  /** Fields for every request, also for those of the search page. */
  always?: () => object
  /** The fields for the chosen filters. `areaCode` is the chosen area. */
  filter?: (choice: FilterChoice, areaCode: string) => object
  /** The search page applies the filters, too. */
  searchesFiltered?: boolean
  /** The service sends the list in pages. */
  isPaged?: boolean
  /** The record's fields with the texts and pictures for the card. */
  fields: Partial<Record<CardField, keyof PlaceRecord>>
  /** Opens the page of a place. Missing if the map's page shows the details itself. */
  open?: (place: ListedPlace) => void
}

/** The most places in one response. */
export const PAGE_SIZE = 50

const valueOf = (choice: FilterChoice, group: FilterGroup) => choice[group]?.value ?? ''
const sorting = ({ sort }: FilterChoice) => ({
  ascs: sort?.ascs ? [sort.ascs] : [],
  descs: sort?.descs ? [sort.descs] : [],
})
const inCity = (_: FilterChoice, cityCode: string) => ({ cityCode })

/** The path of a service's list, and a function that opens the page of one of its places. */
const of = (service: Exclude<PlaceService, 'hotel'>) => {
  const { path, page, id } = placeServices[service]
  return {
    path,
    open: ({ record, title, cover }: ListedPlace) =>
      void open(page, { id: record[id] }, undefined, { preview: { name: title, picture: cover } }),
  }
}

const shopFields = {
  title: 'name',
  startTime: 'businessTime',
  coverUrl: 'coverPath',
  imgsUrl: 'detailPath',
} as const

const scenic = {
  ...of('scenic'),
  name: 'name',
  groups: ['city'],
  filter: inCity,
  fields: {
    title: 'name',
    address: 'detailArea',
    startTime: 'openStartTime',
    endTime: 'openEndTime',
    coverUrl: 'coverUrl',
  },
} as const

export const kinds = {
  jq: { ...scenic, title: '景区', always: () => ({ typeId: '01' }) },
  wbcg: { ...scenic, title: '文博场馆', always: () => ({ typeId: '02' }) },
  gw: {
    title: '购物',
    ...of('shopping'),
    name: 'name',
    groups: ['shop'],
    filter: (choice) => ({ type: valueOf(choice, 'shop'), ...sorting(choice) }),
    fields: shopFields,
  },
  jd: {
    title: '酒店',
    path: placeServices.hotel.path,
    name: 'hotelName',
    groups: ['sort', 'hotel'],
    filter: (choice) => ({ hotelType: valueOf(choice, 'hotel'), ...sorting(choice) }),
    fields: { title: 'hotelName', coverUrl: 'indexImg', imgsUrl: 'detailPath', tag: 'typeName' },
  },
  lxs: {
    title: '旅行社',
    ...of('travelAgency'),
    name: 'name',
    word: null,
    groups: ['city'],
    filter: (_, areaCode) => ({ areaCode }),
    fields: { title: 'name', coverUrl: 'indexImg' },
  },
  xcy: {
    title: '乡村游',
    ...of('country'),
    name: 'countryName',
    groups: ['city'],
    always: () => ({ type: '01' }),
    filter: inCity,
    fields: { title: 'countryName', subTitle: 'description', address: 'countryPlacePlus', coverUrl: 'avatar' },
  },
  ylcs: {
    title: '娱乐场所',
    ...of('entertainment'),
    name: 'name',
    groups: ['play'],
    filter: (choice) => ({ type: valueOf(choice, 'play'), ...sorting(choice) }),
    searchesFiltered: true,
    fields: shopFields,
  },
  trip: {
    title: '交通服务',
    ...of('traffic'),
    name: 'name',
    groups: [],
    always: () => ({ areaCode: useStore().city.areaCode }),
    fields: {
      title: 'name',
      startTime: 'businessStartTime',
      endTime: 'businessEndTime',
      coverUrl: 'indexImage',
      imgsUrl: 'image',
    },
  },
  ms: {
    title: '美食',
    ...of('food'),
    name: 'storeName',
    groups: ['sort', 'eat'],
    filter: (choice) => ({ storeType: valueOf(choice, 'eat'), ...sorting(choice) }),
    fields: { ...shopFields, title: 'storeName' },
  },
  /** The vendor's hotels, for tonight. */
  rooms: {
    title: '酒店',
    path: `${settings.HOTEL_API}/hotelinfo/queryForPageCurrent`,
    name: 'hotelName',
    word: 'keyword',
    groups: ['sort'],
    // Only the operator's own records have a status.
    always: () => ({ status: undefined }),
    filter: (choice, areaCode) => ({
      beginDate: todayAndTomorrow(),
      endDate: todayAndTomorrow('tomorrow'),
      areaCode: areaCode || useStore().city.areaCode,
      star: [],
      sortType: choice.sort?.descs ? 4 : choice.sort?.ascs === 'per_capita_price' ? 3 : 5,
    }),
    isPaged: true,
    fields: { title: 'hotelName', coverUrl: 'hotelPicUrl', tag: 'hotelStarName' },
    open: ({ record, title, cover }) => $goHotelDetail(record, { name: title, picture: cover }),
  },
} satisfies Record<string, PlaceKind>

function readPlace({ fields }: PlaceKind, record: PlaceRecord): ListedPlace {
  // If the record has a field of this name, use it rather than the one that `fields` names.
  const read = (field: CardField) => record[field] ?? (fields[field] && record[fields[field]])
  const title = textOf(read('title'))
  const picture = textOf(read('coverUrl')) || partsOf(read('imgsUrl'))[0]
  return {
    title,
    subTitle: textOf(read('subTitle')),
    address: textOf(read('address')),
    startTime: textOf(read('startTime')),
    endTime: textOf(read('endTime')),
    cover: smallPicture(picture, 'mini'),
    tag: textOf(read('tag')),
    latitude: record.latitude,
    longitude: record.longitude,
    callout: { content: title },
    record,
  }
}

export interface PlaceQuestion {
  kind: PlaceKind
  /** The name to search for. */
  word?: string
  /** Further fields of the request, which narrow the list. */
  more?: object
}

async function ask(kind: PlaceKind, centre: Partial<Point>, more: object): Promise<PlaceRecord[]> {
  const { latitude, longitude } = useStore().cLocation
  const answer = await fetchNearby<PlaceRecord>(kind.path, {
    status: 1,
    pageSize: PAGE_SIZE,
    ...centre,
    currentLatitude: latitude ?? '',
    currentLongitude: longitude ?? '',
    ...kind.always?.(),
    ...more,
  })
  return listOf(answer).map($fmtMxScenic as (record: PlaceRecord) => PlaceRecord)
}

/** Loads the places around a point, with their distances from the visitor if their position is known. */
export async function fetchPlaces(
  { kind, word = '', more }: PlaceQuestion,
  centre: Point,
  pageNo: number,
): Promise<ListedPlace[]> {
  const records = await ask(kind, centre, {
    ...(kind.word !== null && { [kind.word ?? kind.name]: word }),
    ...more,
    ...(kind.isPaged && { pageNo }),
  })
  return records.map((record) => readPlace(kind, record))
}

/** Loads the places that the search page lists for a keyword. */
export const searchPlaces = (
  { kind, word, more }: PlaceQuestion,
  centre: Partial<Point> = {},
): Promise<PlaceRecord[]> => ask(kind, centre, { [kind.name]: word, ...(kind.searchesFiltered && more) })
