import type { MapPoint } from '@/components/places/MiniMap.vue'
import type { Point } from '@/kit/location'
import { open } from '@/kit/nav'
import { settings } from '@/settings'
import { useStore } from '@/store'
import { todayAndTomorrow } from '@/utils/filters'
import { smallPicture } from '@/utils/globalMethods/pictures'
import { $goHotelDetail } from '@/utils/globalMethods/products'
import { fetchNearby } from '@/utils/places/fetchNearby'
import { placeServices, readFacts, readPlaces } from '@/utils/places/placeServices'
import type { PlaceFields, PlaceRecord, PlaceService } from '@/utils/places/placeServices'
import { listOf, partsOf, textOf } from '@/utils/requests/oddAnswers'
import type { FilterChoice, FilterGroup } from './filters'

/** The places that maps list. Each kind has its own service, with its own fields. */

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

export interface PlaceKind {
  title: string
  path: string
  /** The fields of the records. Requests have the same one for the name. */
  fields: PlaceFields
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

/** The path and the fields of a service's list, and a function that opens the page of one of its places. */
const of = (service: Exclude<PlaceService, 'hotel'>) => {
  const { path, page, id, fields } = placeServices[service]
  return {
    path,
    fields,
    open: ({ record, title, cover }: ListedPlace) =>
      void open(page, { id: record[id] }, undefined, { preview: { name: title, picture: cover } }),
  }
}

const scenic = { ...of('scenic'), groups: ['city'], filter: inCity } as const

export const kinds = {
  jq: { ...scenic, title: '景区', always: () => ({ typeId: '01' }) },
  wbcg: { ...scenic, title: '文博场馆', always: () => ({ typeId: '02' }) },
  gw: {
    title: '购物',
    ...of('shopping'),
    groups: ['shop'],
    filter: (choice) => ({ type: valueOf(choice, 'shop'), ...sorting(choice) }),
  },
  jd: {
    title: '酒店',
    path: placeServices.hotel.path,
    fields: { ...placeServices.hotel.fields, tag: 'typeName', cover: 'indexImg' },
    groups: ['sort', 'hotel'],
    filter: (choice) => ({ hotelType: valueOf(choice, 'hotel'), ...sorting(choice) }),
  },
  lxs: {
    title: '旅行社',
    ...of('travelAgency'),
    word: null,
    groups: ['city'],
    filter: (_, areaCode) => ({ areaCode }),
  },
  xcy: {
    title: '乡村游',
    ...of('country'),
    groups: ['city'],
    always: () => ({ type: '01' }),
    filter: inCity,
  },
  ylcs: {
    title: '娱乐场所',
    ...of('entertainment'),
    groups: ['play'],
    filter: (choice) => ({ type: valueOf(choice, 'play'), ...sorting(choice) }),
    searchesFiltered: true,
  },
  trip: {
    title: '交通服务',
    ...of('traffic'),
    groups: [],
    always: () => ({ areaCode: useStore().city.areaCode }),
  },
  ms: {
    title: '美食',
    ...of('food'),
    groups: ['sort', 'eat'],
    filter: (choice) => ({ storeType: valueOf(choice, 'eat'), ...sorting(choice) }),
  },
  /** The vendor's hotels, for tonight. */
  rooms: {
    title: '酒店',
    path: `${settings.HOTEL_API}/hotelinfo/queryForPageCurrent`,
    fields: { name: 'hotelName', tag: 'hotelStarName', cover: 'hotelPicUrl' },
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
    open: ({ record, title, cover }) => $goHotelDetail(record, { name: title, picture: cover }),
  },
} satisfies Record<string, PlaceKind>

function readPlace({ fields }: PlaceKind, record: PlaceRecord): ListedPlace {
  const facts = readFacts(fields, record)
  // Some records contain the texts and pictures for their card.
  const title = textOf(record.title ?? facts.name)
  const picture = textOf(record.coverUrl ?? facts.cover) || partsOf(record.imgsUrl ?? facts.pictures)[0]
  return {
    title,
    subTitle: textOf(record.subTitle ?? facts.summary),
    address: textOf(record.address ?? facts.address),
    startTime: textOf(record.startTime ?? facts.opens),
    endTime: textOf(record.endTime ?? facts.closes),
    cover: smallPicture(picture, 'mini'),
    tag: textOf(record.tag ?? facts.tag),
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
  /** A response without data means that there are no places. Otherwise loading has failed. */
  mayBeMissing?: boolean
}

function ask({ kind, mayBeMissing }: PlaceQuestion, centre: Partial<Point>, fields: object) {
  const { latitude, longitude } = useStore().cLocation
  const query = {
    status: 1,
    pageSize: PAGE_SIZE,
    ...centre,
    currentLatitude: latitude ?? '',
    currentLongitude: longitude ?? '',
    ...kind.always?.(),
    ...fields,
  }
  return fetchNearby<PlaceRecord>(kind.path, query, mayBeMissing)
}

/** Loads the places around a point, with their distances from the visitor if their position is known. */
export async function fetchPlaces(question: PlaceQuestion, centre: Point, pageNo: number): Promise<ListedPlace[]> {
  const { kind, word = '', more } = question
  const response = await ask(question, centre, {
    ...(kind.word !== null && { [kind.word ?? kind.fields.name]: word }),
    ...more,
    ...(kind.isPaged && { pageNo }),
  })
  return readPlaces(response).map((record) => readPlace(kind, record))
}

/**
 * Loads the places that the search page lists for a keyword. They keep the names that the service knows, and not the
 * vendor's: a picked place is searched for by its name.
 */
export async function searchPlaces(question: PlaceQuestion, centre: Partial<Point> = {}): Promise<PlaceRecord[]> {
  const { kind, word, more } = question
  return listOf(await ask(question, centre, { [kind.fields.name]: word, ...(kind.searchesFiltered && more) }))
}
